/** Who can sign in. */
export const accounts = {
  admin: { shop: '9001', account: 'admin', password: '123456', role: '管理员，两家门店' },
  salesman: { shop: '9001', account: 'linke', password: '123456', role: '销售员，权限较少' },
}
export type AccountName = keyof typeof accounts
