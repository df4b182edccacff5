export const passwordRule = '密码需为8-26位，且同时字母、数字、符号中的2种或以上'
const kinds = [/[0-9]/, /[a-z]/i, /[^0-9a-z]/i]
/** Whether a new password of the marketplace is strong enough. */
export const isStrong = (password: string) =>
  password.length >= 8 &&
  password.length <= 26 &&
  !/\s/.test(password) &&
  kinds.filter((kind) => kind.test(password)).length > 1
