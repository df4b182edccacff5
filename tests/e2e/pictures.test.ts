import { expect, test } from 'vitest'
import { openRoute } from '../../scripts/phone.mjs'
import { openApp, openPhone, patience } from './app.ts'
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

test('nobody leaves a photo behind that is still on its way without being asked', async () => {
  const { at, back, page, standin } = await openApp({ user: 'admin', route: 'pages/outbound/index/index' })
  const bill = at('pages/outbound/index/index')
  await standin({ calls: { generalFileup: { fault: 'hang' } } })
  const chooser = page.waitForEvent('filechooser')
  await bill.getByRole('button', { name: '添加图片' }).tap()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await bill.getByText(/^\d+%$/).waitFor()
  await back()
  await page.getByText('是否退出当前编辑').waitFor()
  await page.getByRole('button', { name: '继续编辑' }).tap()

  // It can't be kept over a reload, and takes nothing along that can.
  const customer = await openRoute(page, 'pages/user/customer/add/add')
  await customer.getByRole('textbox').first().fill('顺达汽修二店')
  await page.reload()
  await expect.poll(() => customer.getByRole('textbox').first().inputValue(), patience).toBe('顺达汽修二店')
})

test('photos are made smaller on their way, unless the whole one is wanted; more than there is room for is refused aloud', async () => {
  const { at, page } = await openApp({ user: 'admin', route: 'pages/outbound/index/index' })
  const bill = at('pages/outbound/index/index')
  const bytes = await page.evaluate(async () => {
    const [width, height] = [2400, 1800]
    const canvas = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
    for (let at = 0; at < 20_000; at++) {
      canvas.fillStyle = `hsl(${(at * 7) % 360} 60% 50%)`
      canvas.fillRect((at * 37) % width, (at * 91) % height, 30, 30)
    }
    const photo = await new Promise<Blob | null>((done) => canvas.canvas.toBlob(done, 'image/jpeg', 0.98))
    return [...new Uint8Array(await photo!.arrayBuffer())]
  })
  const photo = { name: 'photo.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(bytes) }
  async function add(amount: number) {
    const chooser = page.waitForEvent('filechooser')
    await bill.getByRole('button', { name: '添加图片' }).tap()
    await (await chooser).setFiles(Array(amount).fill(photo))
  }
  const widthOf = async (place: number) => {
    const stored = bill.getByRole('button', { name: `查看图片${place}` }).locator('img')
    await stored.waitFor()
    return stored.evaluate(async (image: HTMLImageElement) => {
      await image.decode()
      return image.naturalWidth
    })
  }
  await add(1)
  expect(await widthOf(1)).toBe(1920)
  await bill.getByRole('button', { name: '原图' }).tap()
  await add(5)
  await page.getByText('超出最大允许的文件个数').waitFor()
  expect(await widthOf(5)).toBe(2400)
  expect(await bill.getByRole('button', { name: '添加图片' }).count()).toBe(0)
})

test('what is attached to a claim goes straight into the storage, where the firm wants it so', async () => {
  const route = 'pages/capacity/apply/webview/webview'
  const { at, page } = await openApp({ user: 'admin', edition: 'galdo', route })
  const stored = page.waitForResponse('**/storage')
  const chooser = page.waitForEvent('filechooser')
  await at(route).getByText('选择文件').tap()
  await (await chooser).setFiles({ name: '发票.pdf', mimeType: 'application/pdf', buffer: Buffer.from('invoice') })
  expect((await stored).status()).toBe(200)
})
