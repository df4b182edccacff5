/** Texts of the coupon registration, in simplified and in traditional characters. */
const texts = {
  chepaihao: ['车牌号', '車牌號'],
  chepaihaoZs: ['请输入车牌如:粤Z88888或港牌LV8888', '請輸入車牌如:粵Z88888或港牌LV8888'],
  xing: ['姓', '姓'],
  ming: ['名', '名'],
  xingmingZs: ['请输入车主姓名', '請輸入車主姓名'],
  shoujihao: ['手机号', '手機號'],
  shoujihaoZs: ['请输入8位或11位手机号', '請輸入8位或11位手機號'],
  lianxi: ['请输入真实信息方便我们联系您！', '請輸入真實資訊方便我們聯繫您！'],
  tijiao: ['提交', '提交'],
  gongxi: ['恭喜您获得', '恭喜您獲得'],
  daijinquan: ['保养代金券', '保養代金券'],
  qian: ['元', '元'],
  kaquanma: ['卡券码', '卡券碼'],
  youxiaoqi: ['有效期', '有效期'],
  tishiyu: ['使用时请出示二维码给工作人员', '使用時請出示二維碼給工作人員'],
  baocun: ['保存', '保存'],
  formChepaihao: ['车牌号不能为空！', '車牌號不能為空！'],
  formXingming: ['请输入姓名！', '請輸入姓名！'],
  formPhone: ['请输入正确手机号！', '請輸入正確手機號！'],
  yongjiu: ['永久有效', '永久有效'],
  baocuntupian: ['保存图片', '保存圖片'],
  jiepin: ['请截屏保存', '請截屏保存'],
  wenxintishi: ['温馨提示：如果保存无效，请手动截屏！', '溫馨提示：如果保存無效，請手動截屏！'],
  dalibao: ['Selwarde车友会——注册大礼包', 'Selwarde車友會——註冊大禮包'],
  youhuijuanmingxi: ['优惠券明细', '優惠券明細'],
  jiazhi: ['价值', '價值'],
  yuan: ['元', '元'],
  quanhao: ['券号', '券號'],
  lijilingqu: ['立即领取', '立即領取'],
} satisfies Record<string, [string, string]>

const languages = ['ZH', 'HK']

/** The texts of a language, by key. Undefined for an unknown language. */
export function $message(language: string) {
  const place = languages.indexOf(language)
  if (place < 0) return undefined
  return Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, text[place]])) as Record<
    keyof typeof texts,
    string
  >
}
