import { changeReply, median, multiply, timeResponse } from '../measure.mjs'
import { openRoute, signIn } from '../phone.mjs'

const form = 'pages/user/customer/add/add'

/** A record form with sixty fields on its first tab. */
export default async function measure({ openPhone, accounts, likeCheapPhone, many }) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  await changeReply(page, 'masterpaneld/findList', (fields) => {
    const few = fields.splice(0)
    fields.push(
      ...few,
      ...multiply(few, many(60 - few.length), (place) => ({ field: `more${place}`, name: `字段${place}` })),
    )
  })
  const opened = await openRoute(page, form)
  await opened.getByPlaceholder('请输入客户名称').focus()
  await likeCheapPhone(page)
  await page.waitForTimeout(1000)
  const keys = []
  for (const key of 'selwarde')
    keys.push(await timeResponse(page, { event: 'keydown', act: () => page.keyboard.press(key) }))
  return [{ what: 'A key in a form of 60 fields', figure: `${Math.round(median(keys))} ms`, aim: '50 ms' }]
}
