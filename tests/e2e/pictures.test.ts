import { expect, test } from 'vitest'
import { openApp, openPhone } from './app.ts'
import type { ground as Ground } from './ground/main.ts'

declare const ground: typeof Ground

test('the watermark of a shop stands in the lower corner of a photo, whatever its size', async () => {
  const { page } = await openPhone({ path: 'tests/e2e/ground/index.html' })
  /** How much of the lowest quarter is written in the colours of the watermark, in percent. */
  const marks = await page.evaluate(async () => {
    localStorage.setItem('systemList', '{"isWatermark":1}')
    const [width, height] = [1200, 1600]
    const canvas = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
    canvas.fillStyle = '#808080'
    canvas.fillRect(0, 0, width, height)
    const photo = await new Promise<Blob | null>((done) => canvas.canvas.toBlob(done, 'image/jpeg'))
    const marked = await ground.stamp(new File([photo!], 'photo.jpeg'), ground.workMarks('粤B12345'))
    canvas.drawImage(await createImageBitmap(marked), 0, 0)
    const { data } = canvas.getImageData(0, height * 0.75, width, height * 0.25)
    const found = { white: 0, blue: 0 }
    for (let at = 0; at < data.length; at += 4) {
      const [red = 0, _green, blue = 0] = data.subarray(at, at + 3)
      if (red > 200) found.white += 400 / data.length
      else if (blue > red + 100) found.blue += 400 / data.length
    }
    return found
  })
  expect(marks.white).toBeGreaterThan(1)
  expect(marks.blue).toBeGreaterThan(0.05)
})

test('a photo that was lost on its way is sent again', async () => {
  const { at, page, standin } = await openApp({ user: 'admin', route: 'pages/outbound/index/index' })
  const bill = at('pages/outbound/index/index')
  await standin({ calls: { generalFileup: { fault: 'break', times: 1 } } })
  const chooser = page.waitForEvent('filechooser')
  await bill.getByRole('button', { name: '添加图片' }).tap()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await bill.getByText('点击重试').tap()
  const stored = bill.getByRole('button', { name: '查看图片1' }).locator('img')
  await stored.waitFor()
  expect(await stored.getAttribute('src')).toMatch(/\/api\/files\//)
})
