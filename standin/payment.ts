import type { IncomingMessage, ServerResponse } from 'node:http'
import { pay } from './handlers/platform.ts'
import type { World } from './world.ts'

/** The page of a payment service, outside the app: here somebody pays, or fails to, or goes away. */

const page = (text: string, form = '') => `<!doctype html><html lang="zh"><meta charset="utf-8"><title>收银台</title>
<meta name="viewport" content="width=device-width"><style>
body{margin:0;padding:48px 24px;background:#f4f6f9;font:17px system-ui;text-align:center}
button{display:block;width:100%;height:48px;margin-top:16px;border:0;border-radius:8px;font:inherit}
button[value=paid]{background:#0b6bcb;color:#fff}</style><h1>${text}</h1>${form}</html>`

export function openPayment(
  order: string,
  request: IncomingMessage,
  sent: string,
  world: World,
  response: ServerResponse,
) {
  response.setHeader('Content-Type', 'text/html; charset=utf-8')
  // Payment services want to know whose page sends the customer.
  if (!request.headers.referer) {
    response.statusCode = 403
    return response.end(page('商家参数有误，无法支付'))
  }
  if (request.method !== 'POST')
    return response.end(
      page(
        '演示收银台',
        '<form method="post"><button name="way" value="paid">支付</button><button name="way" value="failed">余额不足</button></form>',
      ),
    )
  const isPaid = sent.includes('paid') && pay(order, { world })
  response.end(page(isPaid ? '支付成功，请返回应用' : '支付失败'))
}
