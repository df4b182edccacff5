/** The functions of the app by group: name, page, and what it takes a right of its own to do, with the right's code. */
type Entry = [name: string, page: string | null, codes?: string]

const groups: Record<string, [list: string, codes: string, ...entries: Entry[]]> = {
  销售: [
    'salesList',
    '销售待审 5081, 销售待结 5084, 待报价 5087',
    [
      '销售出库',
      'pages/outbound/index/index',
      '新建 3040, 存草稿 4565, 审核 4568, 添加商品 4577, 更多 4580, 反审核 4583, 结算 4586, 反结算 4589',
    ],
    [
      '销售退货',
      'pages/capacity/outReturn/outReturn',
      '新建 3043, 添加商品 4598, 存草稿 4601, 审核 4604, 反审核 4607, 结算 4610, 反结算 4613, 更多 4616',
    ],
    [
      '报价',
      'pages/capacity/offer/offer',
      '新建 3046, 添加商品 4625, 存草稿 4628, 审核 4631, 更多 4643, 单据列表 4646, 反审核 8028',
    ],
    ['销售历史', 'pages/outbound/list/list', '单据列表 3049, 打开草稿 4649, 打开已审核 4655, 打开已结算 4658'],
    [
      '销售退货历史',
      'pages/capacity/outReturn/list/list',
      '单据列表 3055, 打开草稿 4661, 打开已审核 4664, 打开已结算 4667',
    ],
    ['调拨出库', 'pages/outbound/index/diaobo', '存草稿 7508, 审核 7509, 更多 7511, 反审核 7512, 单据列表 7515'],
    ['调拨出库历史', 'pages/outbound/list/list1', '新建和打开 7507'],
  ],
  订单: [
    'orderList',
    '',
    ['我买的', 'pages/order/order?type=1'],
    ['我卖的', 'pages/order/order?type=2'],
    ['我的仓位', 'pages/order/entrepot'],
    ['询价单', 'pages/capacity/enquiry/enquiry', '打开工单 4347'],
    ['评价管理', 'pages/capacity/enquiry/estimateList', '评价 4676, 查看评价 4679'],
    ['投诉管理', 'pages/capacity/enquiry/complainList', '投诉和处理 4682, 查看结果 4685'],
    ['退单管理', 'pages/capacity/enquiry/salesreturnList', '处理 4688, 查看结果 4691'],
    ['对账记录', 'pages/capacity/enquiry/reconciliation'],
    ['月度报表', 'pages/capacity/enquiry/monthly'],
    ['配件商城', 'pages/mallMenu/mallMenu'],
    ['询价大厅', 'pages/order/askList'],
    ['我询价的', 'pages/order/ask'],
    ['我报价的', 'pages/order/askMy'],
    ['我的上架', 'pages/order/sell'],
    ['商品收藏', 'pages/order/collection'],
    ['浏览历史', 'pages/order/lishi'],
    ['快递管理', 'pages/mallMenu/express'],
    ['账户明细', 'pages/user/recharge/listMall'],
  ],
  采购: [
    'purchaseList',
    '外采待审 5075, 外采待结 5078',
    [
      '外采入库',
      'pages/storage/index/index',
      '新建 3064, 添加商品 4694, 存草稿 4697, 审核 4700, 反审核 4703, 结算 4706, 反结算 4709, 更多 4712',
    ],
    [
      '外采退货',
      'pages/capacity/return/return',
      '新建 3067, 添加商品 4715, 存草稿 4718, 审核 4721, 反审核 4724, 结算 4727, 反结算 4730',
    ],
    ['入库历史', 'pages/storage/list/list', '单据列表 3073, 打开草稿 4736, 打开已审核 4739, 打开已结算 4742'],
    [
      '入库退货历史',
      'pages/capacity/return/list/list',
      '单据列表 3076, 打开草稿 4745, 打开已审核 4751, 打开已结算 4754',
    ],
    ['调拨入库', 'pages/storage/list/list1?type=0', '存草稿 7517, 审核 7518, 反审核 7519, 更多 7520, 单据列表 7521'],
    ['调拨入库历史', 'pages/storage/list/list1', '打开 7516'],
  ],
  库存: [
    'inventoryList',
    '盘点待审 5090, 盈亏待审 5093, 缺货预警 7562',
    [
      '库存浏览',
      'pages/inventory/inventory',
      '修改库存 4772, 看批发价 5140, 看销售价 7828, 看调拨价 7829, 看优惠价一 7850, 看优惠价二 7851',
    ],
    [
      '库存调价',
      'pages/capacity/adjustPrice/adjustPrice',
      '新建 3085, 添加商品 4778, 单据列表 4781, 存草稿 4784, 审核 4787',
    ],
    [
      '移库管理',
      'pages/capacity/moveInventory/moveInventory',
      '新建 3088, 单据列表 4790, 选择源仓库 4793, 添加商品 4796, 存草稿 4799, 审核和反审核 4802',
    ],
    ['库存盈亏', 'pages/capacity/profit/profit', '新建 3091, 单据列表 4805, 添加商品 4808, 存草稿 4811, 审核 4814'],
    [
      '库存盘点',
      'pages/capacity/checkInventory/checkInventory',
      '新建 3094, 单据列表 4817, 添加商品 4823, 存草稿 4826, 审核 4829',
    ],
    ['结存', 'pages/balance/balance'],
    ['库存移位', 'pages/wmsyiku/wmsyiku'],
    ['EPC查询', 'pages/index/inquireEPC/index/index'],
    ['车型查询', 'pages/index/inquireEPC/cxchaxun/index/index'],
  ],
  财务: [
    'financeList',
    '收入待审 5096, 支出待审 5099',
    ['收款明细', 'pages/capacity/receiptInquire/receiptInquire', '查看 3112'],
    ['付款明细', 'pages/capacity/paymentInquire/paymentInquire', '查看 3115'],
    ['客户对账', 'pages/collection/collection'],
    ['供应商对账', 'pages/deposit/deposit'],
    ['其他收入', 'pages/capacity/otherIncome/otherIncome', '单据列表 4991, 存草稿 4994, 审核 4997, 反审核 5003'],
    ['其他支出', 'pages/capacity/otherExpend/otheRexpend', '单据列表 5006, 存草稿 5009, 审核 5012, 反审核 5015'],
    ['报销', 'pages/capacity/apply/apply', '单据列表 5018, 存草稿 5021, 审核 5024'],
  ],
  报表: [
    'statementList',
    '',
    ['采购报表', 'pages/report/put/index'],
    ['销售报表', 'pages/report/sell/index'],
    ['调价报表', 'pages/statement/adjust/adjust'],
    ['移库报表', 'pages/statement/shifting/shifting'],
    ['盈亏报表', 'pages/statement/profit/profit'],
    ['盘点报表', 'pages/statement/check/check'],
    ['配件流水账', 'pages/statement/running/running'],
    ['营业日报', 'pages/daily/daily'],
    ['绩效报表', 'pages/results/results'],
    ['我的提成', 'wode'],
  ],
  客户关系: [
    'relationList',
    '微客待审核 5117, 会员到期 6665, 搜索车辆 3202, 新建车辆 4147, 修改车辆 4171, 预约 4213, 健康检查 4225, 报价单 4251, 维修单 4269, 洗美 4311, 储值卡 4365, 套餐卡 4383, 车辆档案 4500, 会员 7274',
    ['客户档案', 'pages/user/customer/customer', '查看 3172, 新增 4057, 修改 4060'],
    [
      '供应商',
      'pages/user/supplier/supplier',
      '查看 3175, 新增 4075, 修改 4078, 停用 4081, 启用 4084, 改名称 4087, 删除 4090',
    ],
    ['粉丝', null],
    ['回访', 'pages/access/access', '回访 4838, 查看 4841, 回访历史 4844'],
  ],
  基础资料: [
    'basicsList',
    '',
    [
      '员工档案',
      'pages/user/staffRecord/staffRecord',
      '搜索商品 3184, 新增 4093, 修改 4096, 停用 4099, 启用 4102, 重置密码 4105, 删除 4108, 审核供应商 4835',
    ],
    ['商品属性', 'pages/index/goodsAttribute/goodsList/goodsList', '新增 4132, 修改 4135'],
    [
      '标准资料',
      'pages/user/standard/standard',
      '清空 4868, 新增 4871, 编辑 4874, 删除 4877, 分类上架 4880, 分类下架 4883, 删除分类 4886, 新增分类 4889, 编辑分类 4892',
    ],
    ['商品分类', 'pages/user/classify/classify'],
    ['系统参数', 'pages/user/set/set'],
    ['门店信息', 'pages/user/shopMsg/shopMsg'],
    ['智能助手', 'pages/AI/AI'],
  ],
  WMS: [
    'fixList',
    '待拣货 7529, 待收货 7535, 待上架 7537',
    ['出库任务', 'pages/wmschuku/wmschuku'],
    ['入库任务', 'pages/wmsruku/wmsruku'],
    ['收货管理', 'pages/wmsshouhuo/wmsshouhuo'],
    ['上架管理', 'pages/wmsshangjia/wmsshangjia'],
    ['拣货单', 'pages/wmsjianhuo/wmsjianhuo'],
    ['装箱发货', 'pages/wmszhuangxiang/wmszhuangxiang'],
    ['发货单', 'pages/wmsfahuo/wmsfahuo'],
  ],
  智能云仓: [
    'warehouseList',
    '',
    ['云仓盘点', 'pages/wmspandian/wmspandian'],
    ['云仓盘点历史', 'pages/wmspandian/list'],
    ['云仓调价', 'pages/wmstiaojiao/wmstiaojiao'],
    ['云仓调价历史', 'pages/wmstiaojiao/list'],
    ['补货出库', 'pages/wmsbuhuo/wmsbuhuo'],
    ['补货出库历史', 'pages/wmsbuhuo/list'],
    ['云仓回库', 'pages/wmshuiku/wmshuiku'],
    ['云仓回库历史', 'pages/wmshuiku/list'],
    ['云仓库存', 'pages/wmskucun/wmskucun'],
    ['移库入库', 'pages/wmsyikuruku/wmsyikuruku'],
    ['移库入库历史', 'pages/wmsyikuruku/wmsyikuruku?typeIndex=1'],
    ['收货差异', 'pages/wmsshouhuochayi/wmsshouhuochayi'],
    ['发货差异', 'pages/wmsfahuochayi/wmsfahuochayi'],
  ],
}
/** Rights that belong to the app itself. */
export const homeCodes =
  '目录页 6112, 报表页 6115, 查看车主 4198, 扫一扫 6106, 付款码 4964, 快速收款 4967, 开单 6109, 工作台 4138, 待办 4141, 今日数据 4144, 帮助视频 5269, 系统参数 4895, 搜索商品 3184'

export const menu = Object.entries(groups).map(([title, [list, codes, ...rows]], place) => ({
  title,
  list,
  type: place + 1,
  codes,
  entries: rows.map(([name, page, codes = ''], row) => ({
    name,
    type: place + 1,
    appUrl: page?.startsWith('pages/') ? `/${page}` : page,
    icon: '',
    // The app numbers the transfers itself, below 100.
    listId: (place + 1) * 100 + row,
    codes,
  })),
}))

/** The app itself knows where to find the transfers. */
export const menuLists = () =>
  Object.fromEntries(
    menu.map(({ list, entries }) => [
      list,
      entries.filter(({ name }) => !name.startsWith('调拨')).map(({ codes, ...entry }) => entry),
    ]),
  )
