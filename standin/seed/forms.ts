/** The fields of the record forms, by page code. */

interface Control {
  type: string
  initialValue?: unknown
  options?: { name: string; value: string | number }[]
}
interface FormField {
  field: string
  name: string
  fieldType: 'string' | 'number'
  required: 0 | 1
  onlyRead: 0 | 1
  showIs: 0 | 1
  /** Most controls follow from the field. */
  fieldValue: Control | null
}

const row = (field: string, name: string, fieldValue: Control | null = null): FormField => ({
  field,
  name,
  fieldType: 'string',
  required: 0,
  onlyRead: 0,
  showIs: 1,
  fieldValue,
})
const required = (row: FormField): FormField => ({ ...row, required: 1 })
const figure = (field: string, name: string): FormField => ({
  ...row(field, name, { type: 'inputNumber', initialValue: '' }),
  fieldType: 'number',
})

const of = (type: string) => (): Control => ({ type, initialValue: '' })
const phone = of('phonenumber')
const list = of('search')
const date = of('dateTime')
const pictures = (): Control => ({ type: 'uploads', initialValue: [] })
const toggle = (): Control => ({ type: 'switch', initialValue: 0 })
const choice = (type: 'radio' | 'select', ...names: string[]): Control => ({
  type,
  initialValue: '',
  options: names.map((name) => ({ name, value: name })),
})

export const forms: Record<string, FormField[]> = {
  // Customers
  PG010101: [
    required(row('customername', '客户名称')),
    required(row('partssalesprice', '价格取向')),
    row('handphone', '手机号', phone()),
    row('linkman', '联系人'),
    row('phone', '固定电话'),
    row('address', '地址', { type: 'address', initialValue: '' }),
    row('customertype', '客户类型', list()),
    row('customersource', '客户来源'),
    row('relasalesman', '业务员'),
    row('acctype', '支付方式'),
    figure('arrearlimitamount', '信用额度'),
    row('isthreepf', '第三方客户'),
  ],
  PG010501: [
    row('sex', '性别', choice('radio', '男', '女')),
    row('birthday', '出生日期', date()),
    row('birthday1', '生日'),
    row('registerno', '车牌号'),
    row('email', '邮箱'),
    row('remarks', '备注'),
    row('piclist', '图片', pictures()),
    row('customertaglist', '标签'),
  ],

  // Suppliers
  PG010102: [
    required(row('customername', '供应商名称')),
    row('linkman', '联系人'),
    row('handphone', '手机号', phone()),
    row('phone', '固定电话'),
    row('suppliertype', '供应商类型', list()),
    row('address', '地址', { type: 'address', initialValue: '' }),
    row('acctype', '支付方式'),
    row('relasalesman', '业务员'),
  ],
  PG010601: [
    row('openbank', '开户银行'),
    row('openaccount', '银行账号'),
    row('taxpayeridentifier', '税号'),
    row('remarks', '备注'),
    row('piclist', '图片', pictures()),
    row('customertaglist', '标签'),
  ],

  // Staff
  PG010701: [
    required(row('username', '员工名称')),
    required(row('handphone1', '手机号')),
    required(row('password', '密码')),
    row('sex', '性别', choice('radio', '男', '女')),
    row('comnocode', '所属门店'),
    row('roles', '权限角色'),
    row('authroles', '岗位角色'),
    row('department', '部门'),
    row('cclass', '班组', list()),
    row('userpic', '照片', { type: 'upload', initialValue: [] }),
  ],
  PG010702: [
    row('idcard', '身份证号'),
    row('birthday', '出生日期', date()),
    row('degree', '最高学历', choice('select', '初中', '高中', '中专', '大专', '本科', '硕士')),
    row('nativeplace', '籍贯', { type: 'nativeplace', initialValue: '' }),
    row('enterdate', '入职日期', date()),
    row('contractdate', '合同到期', date()),
    row('email', '邮箱'),
    row('remarks', '备注'),
  ],

  // Goods
  PG010103: [
    { ...row('itemmitemcode', '唯一码'), onlyRead: 1 },
    required(row('itemmitemname', '商品名称')),
    required(row('itemmattribute5', '分类')),
    row('itemmgroupno', 'OE号'),
    row('itemmattribute2', '型号'),
    row('itemmattribute1', '规格'),
    row('itemmattribute4', '品牌'),
    row('itemmattribute3', '产地'),
    row('itemmquality', '品质'),
    row('itemmismultiunit', '多计量', toggle()),
    row('itemmuserdefcode', '自编码'),
    row('itemmcancelis', '停用', toggle()),
  ],
  PG010111: [
    row('itemmenglishname', '英文名称'),
    row('itemstype', '商品类型'),
    row('itemmbarcode', '条形码'),
    figure('itemmwarranty', '质保月数'),
    figure('itemmminstock', '最低库存'),
    figure('itemmmaxstock', '最高库存'),
    row('itemmitemremarks', '备注'),
    row('itemmpiclist', '商品图片', pictures()),
  ],
  PG010303: [
    row('detailsigncoverphoto', '封面图片'),
    row('detailsignslide', '轮播图片'),
    row('_biaoqian', '标签'),
    row('detailsigninitialsale', '起售数量'),
    row('detailsigndeliverymethod', '配送方式'),
    row('detailsignshowremaining', '库存显示'),
    row('_xiangou', '限购'),
    row('_isOnshelf', '上架'),
    row('putaway', '上架门店'),
    row('detailsigndescription', '商品描述'),
  ],
}

export interface Column {
  columnName: string
  showName: string
  showIs: 0 | 1
}

const columns = (names: Record<string, string>, hidden: string[] = []): Column[] =>
  Object.entries(names).map(([columnName, showName]) => ({
    columnName,
    showName,
    showIs: hidden.includes(columnName) ? 0 : 1,
  }))

/** The fields of a stock record, by page code. */
export const stockForms: Record<string, Column[]> = {
  PP060102: columns(
    {
      itemcode: '唯一码',
      comno: '门店',
      itemname: '名称',
      groupno: 'OE号',
      userdefcode: '自编码',
      attribute2: '型号',
      attribute1: '规格',
      attribute3: '产地',
      attribute4: '厂牌',
      attribute5: '分类',
      location: '仓库',
      bin: '仓位',
      salesqty: '可售数',
      price: '销售价',
      tradeprice: '批发价',
      transferprice: '调拨价',
      refprice3: '会员价',
      costprice: '成本价',
      notaxcostprice: '不含税成本',
      itemremarks: '备注',
      stockid: '库存编号',
    },
    ['stockid'],
  ),
}

/** The columns of the warehouse's task lists, by grid code. */
export const grids: Record<string, Column[]> = Object.fromEntries(
  ['GW010102', 'GW010104', 'GW010106'].map((code) => [
    code,
    columns({
      entermcode: '单号',
      compnayname: '往来单位',
      location: '仓库',
      docdate: '单据日期',
      totalqty: '数量',
      status: '状态',
    }),
  ]),
)
