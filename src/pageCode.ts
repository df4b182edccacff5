/** Where the code of every page lies. A long list: it comes with the first page that a user opens. */
const files = import.meta.glob(['./pages/**/*.vue', '!./pages/login/{login,useList}.vue'])

export const pageCode = Object.fromEntries(
  Object.entries(files).map(([file, load]) => [file.slice('./'.length, -'.vue'.length), load]),
)
