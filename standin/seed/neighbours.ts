import { accounts } from '../accounts.ts'
import type { Shop, User } from './firm.ts'

/** Another firm and a person, whom this one meets only in the marketplace. */
const comno = '901'
export const neighbourShop = {
  id: 901,
  comno,
  name: '远达汽配',
  shortName: '远达汽配',
  companyName: '远达汽车配件商行',
  province: '广东省',
  city: '佛山市',
  area: '南海区',
  address: '桂城街道汽配街27号',
  contactPerson: '邵明远',
  contactMobile: '13900139002',
  active: 0,
  expirationTime: '2030-12-31',
} satisfies Shop

export const neighbours: User[] = [
  {
    id: 901,
    account: 'seller',
    usercode: 'N001',
    username: '邵明远',
    handphone1: neighbourShop.contactMobile,
    password: accounts.seller.password,
    cid: Number(accounts.seller.shop),
    usertype: '0',
    status: 0,
    shops: [comno],
  },
]

export const neighbourPerson = {
  id: 1,
  phone: accounts.person.account,
  password: accounts.person.password,
  userName: '方晓雯',
}
