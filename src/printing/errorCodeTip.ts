/**
 * Why a printer can't be reached, by Bluetooth error code. Our plugin gives a message in place of a code: the
 * expression finds the cause in it.
 */
const causes: [code: number, tip: string, words: RegExp][] = [
  [10000, '未初始化蓝牙适配器', /not initialized/i],
  [10001, '当前蓝牙适配器不可用', /(ble|bluetooth) is not available|disabled|powered off/i],
  [10002, '没有找到指定设备', /device not found|no device found|invalid deviceid/i],
  [10003, '连接失败', /\bconnect(ion (timeout|failed))?\b|bond|pairing/i],
  [10004, '没有找到指定服务', /service (not found|discovery)|discoverservices/i],
  [10005, '没有找到指定特征值', /characteristic not found/i],
  [10006, '当前连接已断开', /not connected|disconnect/i],
  [10007, '当前特征值不支持此操作', /(reading|writing) characteristic|setting notification/i],
  [10009, 'Android 系统特有，系统版本低于 4.3 不支持 BLE', /not supported/i],
]

/** The text for the user. Empty when nothing went wrong. */
export function errorCodeTip(error: unknown) {
  const { code, message = error } = Object(error) as { code?: unknown; message?: unknown }
  if (Number(code) === 0) return ''
  const cause = causes.find(([known, _tip, words]) => known === Number(code) || words.test(String(message)))
  return cause?.[1] ?? '其余所有系统上报的异常'
}
