import type { AccountName } from '../accounts.ts'
import { homeCodes, menu } from './menu.ts'

const words = (text: string) => text.split(/\s+/).filter(Boolean)
const codesIn = (rights: string) => rights.match(/\d+/g) ?? []

/** What belongs to a group of the menu or to one of its functions; a code is just itself. */
function belongingsOf(word: string): string[] {
  const group = menu.find(({ title }) => title === word)
  if (group) return [...codesIn(group.codes), ...group.entries.flatMap(({ name }) => belongingsOf(name))]
  const entry = menu.flatMap(({ entries }) => entries).find(({ name }) => name === word)
  return [word, ...codesIn(entry?.codes ?? '')]
}
/** Names groups and functions, which come with their codes, and single codes. */
function grants(named: string, { without = '' } = {}) {
  const held = new Set(words(named).flatMap(belongingsOf))
  for (const one of words(without).flatMap(belongingsOf)) held.delete(one)
  return held
}

const market = '我买的 我卖的 我的仓位 配件商城 询价大厅 我询价的 我报价的 我的上架 商品收藏 浏览历史 快递管理'
/** The workbench with its scanner, its figures and the videos that explain things. */
const home = '6106 6109 4138 4141 5269'

/** What each job may do. Whoever isn't named may do everything. */
const jobs: Partial<Record<AccountName, Set<string>>> = {
  manager: grants(
    `销售 采购 库存 报表 客户关系 询价单 评价管理 投诉管理 退单管理 对账记录 月度报表 收款明细 付款明细 客户对账 供应商对账 报销
    员工档案 商品属性 商品分类 门店信息 ${home} 6112 6115 4964 4967 4144`,
    { without: '库存盈亏 结存 4105 4108 4589 4709' },
  ),
  salesman: grants(
    `销售出库 销售历史 报价 库存浏览 客户档案 补货出库 补货出库历史 云仓库存 询价单 评价管理 回访 销售报表
    5081 5084 5087 ${home} 6112 6115 4964`,
    {
      without: `4583 4586 4589 4631 4643 8028 4772 5140 7829 7850 7851 4347 4679 4060
      4844`,
    },
  ),
  buyer: grants(
    `采购 库存浏览 供应商 商品属性 采购报表 报销 EPC查询 车型查询 配件商城 ${home} 6112 6115`,
    // Money is paid by others.
    { without: '4706 4709 4727 4730 4772' },
  ),
  cashier: grants(
    `销售历史 销售退货历史 收款明细 付款明细 客户对账 供应商对账 其他收入 其他支出 报销 客户档案
    4586 4589 4610 4613 5084 5096 5099 ${home} 4964 4967 4144`,
    { without: '4060 5003 5015' },
  ),
  accountant: grants(
    `财务 报表 销售历史 销售退货历史 入库历史 入库退货历史 库存盈亏 结存 客户档案 供应商
    4586 4589 4610 4613 4706 4709 4727 4730 ${home} 6115 4144`,
    { without: '4057 4060' },
  ),
  storeman: grants(
    `WMS 调拨出库 调拨出库历史 调拨入库 调拨入库历史 库存浏览 移库管理 库存盘点 库存移位 移库入库 移库入库历史 收货差异 发货差异
    4577 5090 5093 7562 ${home}`,
    { without: '4772 4829 5140 7828 7829 7850 7851' },
  ),
  seller: grants(`${market} 6112`),
  person: new Set(),
}

/** The functions that a job grants, with the codes below them. */
export function permissionTree(account: AccountName) {
  const mayUse = (name: string) => jobs[account]?.has(name) ?? true
  const leaves = (codes: string) =>
    codesIn(codes)
      .filter(mayUse)
      .map((code) => ({ type: 0, name: code, codebook: `sys:${code}`, children: null }))
  return [
    { type: 0, name: '首页', codebook: null, children: leaves(homeCodes) },
    ...menu.map(({ title, type, codes, entries }) => ({
      type,
      name: title,
      codebook: null,
      children: [
        ...entries
          .filter(({ name }) => mayUse(name))
          .map(({ name, type, codes }) => ({ type, name, codebook: null, children: leaves(codes) })),
        // A cashier settles sales without making any.
        ...entries.filter(({ name }) => !mayUse(name)).flatMap(({ codes }) => leaves(codes)),
        ...leaves(codes),
      ],
    })),
  ]
}

const usual = '销售出库 销售历史 外采入库 入库历史 库存浏览 客户档案 供应商'
export const usualShortcuts = (account: AccountName) =>
  menu
    .flatMap(({ entries }) => entries.map(({ codes, ...entry }) => entry))
    .filter(({ name }) => words(account === 'seller' ? market : usual).includes(name))
