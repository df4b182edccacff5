import { expect, test } from 'vitest'
import { signIn } from '../../scripts/phone.mjs'
import { accounts } from '../../standin/accounts.ts'
import { openApp } from './app.ts'

/** A grey photo, as a camera would give it. */
function takePhoto() {
  const sheet = document.createElement('canvas')
  sheet.width = 1200
  sheet.height = 1600
  const canvas = sheet.getContext('2d')!
  canvas.fillStyle = '#808080'
  canvas.fillRect(0, 0, 1200, 1600)
  return sheet.toDataURL('image/jpeg').split(',')[1]!
}

/** How much of a picture's lowest quarter is written in the colours of the watermark, in percent. */
async function findMarks(picture: Element) {
  const image = picture as HTMLImageElement
  await image.decode()
  const { naturalWidth: width, naturalHeight: height } = image
  const sheet = document.createElement('canvas')
  sheet.width = width
  sheet.height = height
  const canvas = sheet.getContext('2d')!
  canvas.drawImage(image, 0, 0)
  const { data } = canvas.getImageData(0, height * 0.75, width, height * 0.25)
  const found = { white: 0, blue: 0 }
  for (let at = 0; at < data.length; at += 4) {
    const [red = 0, _green, blue = 0] = data.subarray(at, at + 3)
    if (red > 200) found.white += 400 / data.length
    else if (blue > red + 100) found.blue += 400 / data.length
  }
  return found
}

test('a photo carries the watermark of a shop that wants it, and is sent again when it was lost', async () => {
  const { page, at, standin } = await openApp({ user: 'admin' })
  await page.evaluate(async () => {
    const token = JSON.parse(localStorage.getItem('Token') ?? '')
    const body = JSON.stringify([{ paramName: 'isWatermark', paramValue: '1' }])
    await fetch('/api/systemParameter/updateSystemParameter', { method: 'POST', headers: { token }, body })
    localStorage.clear()
  })
  await page.reload()
  await signIn(page, accounts.admin)

  await page.evaluate(() => location.assign('#/pages/outbound/index/index'))
  const bill = at('pages/outbound/index/index')
  await standin({ calls: { generalFileup: { fault: 'break', times: 1 } } })
  const chooser = page.waitForEvent('filechooser')
  await bill.getByRole('button', { name: '添加图片' }).tap()
  const buffer = Buffer.from(await page.evaluate(takePhoto), 'base64')
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })
  await bill.getByText('点击重试').tap()

  const stored = bill.getByRole('button', { name: '查看图片1' }).locator('img')
  await stored.waitFor()
  expect(await stored.getAttribute('src')).toMatch(/\/api\/files\//)
  const { white, blue } = await stored.evaluate(findMarks)
  expect(white).toBeGreaterThan(1)
  expect(blue).toBeGreaterThan(0.05)
})
