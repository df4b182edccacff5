import { median, timeResponse } from '../measure.mjs'
import { openRoute, pageAt, signIn } from '../phone.mjs'

const catalogue = 'pages/index/inquireEPC/index/index'
const brands = 'pages/index/inquireEPC/cxchaxun/index/index'
const entry = 'pages/index/inquireEPC/cjhchaxun/cjhchaxun'
const drawing = 'pages/index/inquireEPC/details/parts2/parts2'
/** Body panels hold on to each other in eighty places. */
const panels = { mcid: '0', brandCode: '100', num: '05', subGroup: '0501', label: '车身外观', name: '车身件' }
const ms = (time) => `${Math.round(time)} ms`

/** Choosing a car, typing its number, and a large drawing under two fingers. */
export default async function vehicles({ openPhone, accounts, likeCheapPhone, many }) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  const home = await openRoute(page, catalogue)
  await home.getByText('个汽车品牌').tap()
  await pageAt(page, brands).locator('h2').first().waitFor()
  await likeCheapPhone(page)
  const openings = []
  for (let run = 0; run < many(5); run++) {
    await page.evaluate(() => history.back())
    await home.waitFor()
    await page.waitForTimeout(1000)
    const { x, y } = await home.getByText('个汽车品牌').boundingBox()
    const act = () => page.touchscreen.tap(x + 20, y + 10)
    openings.push(await timeResponse(page, { event: 'touchend', act, shows: `[data-path="${brands}"] h2` }))
  }

  const vin = await openRoute(page, entry)
  await vin.getByText('支持17位车架号查询').tap()
  const keys = []
  for (const letter of 'LSVAA4180E20') {
    const { x, y } = await vin.getByRole('button', { name: letter, exact: true }).boundingBox()
    const act = () => page.touchscreen.tap(x + 10, y + 10)
    keys.push(await timeResponse(page, { event: 'pointerdown', act }))
  }

  const opened = await openRoute(page, `${drawing}?i=${encodeURIComponent(JSON.stringify(panels))}`)
  await opened.locator('.sheet [data-spot="79"]').waitFor({ state: 'attached' })
  await page.waitForTimeout(1000)
  const late = await opened.locator('.frame').evaluate(pinch)
  return [
    { what: 'From a tap to the brands of cars', figure: ms(median(openings)), aim: '150 ms' },
    { what: "A key in a car's number", figure: ms(median(keys)), aim: '50 ms' },
    { what: 'Late frames of a drawing with 80 places', figure: `${late} %`, aim: '0 %' },
  ]
}

/** The share of frames that came too late, while two fingers move and pinch. Runs in the browser. */
function pinch(frame) {
  const touch = (type, pointerId, clientX, clientY) =>
    frame.dispatchEvent(new PointerEvent(type, { pointerId, clientX, clientY, pointerType: 'touch', bubbles: true }))
  touch('pointerdown', 1, 150, 300)
  touch('pointerdown', 2, 240, 300)
  return new Promise((resolve) => {
    const frames = []
    let last = performance.now()
    const move = (now) => {
      frames.push(now - last)
      last = now
      const turn = frames.length / 15
      touch('pointermove', 1, 150 - 60 * Math.sin(turn), 300 + 80 * Math.cos(turn))
      touch('pointermove', 2, 240 + 60 * Math.sin(turn), 300 + 80 * Math.cos(turn))
      if (frames.length < 180) return requestAnimationFrame(move)
      touch('pointerup', 1, 150, 300)
      touch('pointerup', 2, 240, 300)
      resolve(Math.round((100 * frames.filter((time) => time > 34).length) / frames.length))
    }
    requestAnimationFrame(move)
  })
}
