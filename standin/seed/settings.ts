/** Switches of the shop that change how the app works. */
export const shopSwitches = {
  SysPriceDecimalPlaces: '2',
  SysOtherFee: '0',
  SysInBillCostPriceCanZero: '0',
  SysfalsepriceEQprice: '0',
  SysOutmCommodityOrientation: '0',
  negativeOutQty: '1',
  isZeroStock: '1',
  commissionParam: '1',
  userOutmInvoice: '',
  addCustomermArrearLimit: '5000',
  customernameRepetition: '0',
}

export const roles = {
  admin: {
    seeCost: '1',
    phone: '1',
    inquireDocument: '1',
    vehsales: '1',
    outmDiscount: '-1',
    sellBelowCost: '0',
    accessories: '-1',
    singleMonth: '-1',
  },
  salesman: {
    seeCost: '0',
    phone: '0',
    inquireDocument: '0',
    vehsales: '1',
    outmDiscount: '20',
    sellBelowCost: '100',
    accessories: '50',
    singleMonth: '500',
  },
}
