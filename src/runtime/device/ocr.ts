import { platform } from './phone'
import { callPlugin } from './plugins'

/** Text recognition of plugins that only some phone packages have. Each function gives undefined without its plugin. */

export type Subject = 'vin' | 'plate'

/** Opens the plugin's own camera. Gives an empty text when nothing was read. */
export async function readWithCamera(subject: Subject): Promise<string | undefined> {
  if (platform === 'ios') {
    const id = subject === 'vin' ? 'VinPluginModule' : 'PlatePluginModule'
    const answer = await callPlugin<{ vinResult?: string; plateStr?: string }>(id, 'showSelfInitCamera')
    return answer && (answer.vinResult ?? answer.plateStr ?? '')
  }
  if (subject === 'vin') {
    const answer = await callPlugin<{ vinResult?: string }>('OCRPluginModule', 'showVinCamera')
    return answer && (answer.vinResult ?? '')
  }
  const answer = await callPlugin<{ recogResult?: string }>('OCRPluginModule', 'showPlateCamera', { nAultType: 3 })
  return answer && (parse(answer.recogResult).plateNumber ?? '')
}

const parse = (text = ''): Record<string, string | undefined> => {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {}
  }
}

export interface CloudAnswer {
  /** 1 for success, -2 when a permission was refused, otherwise a failure. */
  code: number | string
  text: string
  /** The permission was refused for good. */
  never: boolean
  msg: string
}

/** Has a cloud service read a picture that the user takes or chooses. */
export async function readInCloud(
  subject: Subject,
  account: { secretId: string; secretKey: string },
): Promise<CloudAnswer | undefined> {
  const answer = await callPlugin<{ code: number | string; data?: string; never?: boolean; msg?: string }>(
    'wenlowe-TXOCR',
    'ocr',
    { ...cloudOptions, ...account, ocrType: subject === 'vin' ? 'vin' : 'carIdCard' },
  )
  if (!answer) return undefined
  const { code, data, never = false, msg = '' } = answer
  const { Vin, Number: plate } = parse(data)
  return { code, never, msg, text: (subject === 'vin' ? Vin : plate) ?? '' }
}

const cloudOptions = {
  modeType: 1,
  themeColor: '',
  showTitleBar: false,
  navTitle: '车牌识别',
  statusBarColor: '#ffffff',
  dialogConfirmColor: '#006FFF',
  cardSuccessColor: '#006FFF',
  hintTextSuccessColor: '#006FFF',
  albumEnable: true,
  autoTimeOut: 20,
  autoTimeOutHintText: '识别超时，是否切换识别模式！',
  cropIdCard: true,
  cropPortrait: true,
  copyWarn: true,
  borderCheckWarn: true,
  reshootWarn: false,
  detectPsWarn: false,
  tempIdWarn: false,
  invalidDateWarn: false,
  quality: true,
  reflectWarn: true,
  multiCardDetect: true,
  isHorizontal: false,
  showTips: true,
  showTipsText: '请避免识别内容折角、遮挡和反光',
  showStatusBar: true,
}
