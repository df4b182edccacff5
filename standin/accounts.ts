/** Who can sign in. Whoever has no shop does so as a person, and finds the marketplace alone. */
export const accounts = {
  admin: { shop: '9001', account: 'admin', password: '123456', role: '管理员，两家门店' },
  salesman: { shop: '9001', account: 'linke', password: '123456', role: '销售员，权限较少' },
  seller: { shop: '9002', account: 'yuanda', password: '123456', role: '另一家公司，在商城卖货' },
  person: { shop: '', account: '13900139001', password: 'Velmora1', role: '个人，只有商城' },
}
export type AccountName = keyof typeof accounts
