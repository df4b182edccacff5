import { is } from '@/common/text'
import { services } from '@/settings'

/** An event on the way of a parcel. */
export interface ParcelEvent {
  context: string
  ftime: string
}

const carriers = {
  顺丰: 'shunfeng',
  京东物流: 'jd',
  京东快运: 'jingdongkuaiyun',
  德邦快递: 'debangkuaidi',
  圆通: 'yuantong',
  中通: 'zhongtong',
  韵达: 'yunda',
  申通: 'shentong',
  极兔: 'jtexpress',
  EMS: 'ems',
}
/** The code of a carrier. Sellers write longer names: 顺丰速运, 圆通速递. */
const codeOf = (carrier: string) => Object.entries(carriers).find(([name]) => carrier.startsWith(name))?.[1] ?? null

/** The signed request for the tracking service. */
export async function parcelRequest(
  carrier: string,
  number: string,
  { customer, key }: { customer: string; key: string },
) {
  const { md5 } = await import('js-md5')
  const param = JSON.stringify({ com: codeOf(carrier), num: number })
  return { customer, sign: md5(param + key + customer).toUpperCase(), param }
}

/** The events of a parcel, the latest first. Empty without an account at the tracking service, or when it fails. */
export async function trackParcel(carrier?: string, number?: string): Promise<ParcelEvent[]> {
  const { tracking, trackingCustomer: customer, trackingKey: key } = services
  if (!tracking || !customer || !key || !carrier || !number) return []
  try {
    const body = new URLSearchParams(await parcelRequest(carrier, number, { customer, key }))
    const response = await fetch(`${tracking.replace(/\/$/, '')}/poll/query.do`, { method: 'POST', body })
    const reply = await response.json()
    return is(reply.status, 200) && Array.isArray(reply.data) ? reply.data : []
  } catch (error) {
    console.error('parcel', error)
    return []
  }
}
