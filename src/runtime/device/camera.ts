import { App } from '@capacitor/app'
import type { Photo } from '@capacitor/camera'
import { confirm, toast } from '../feedback'
import { fetchFile } from './files'

/**
 * Android's camera. When memory is short, the system ends the app while the camera is open, and hands the picture to
 * the app at its next start.
 */

const fileOf = async ({ webPath = '' }: Photo) =>
  new File([await fetchFile(webPath)], 'photo.jpg', { type: 'image/jpeg' })

export async function photograph(): Promise<File[]> {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
  const wanted = { source: CameraSource.Camera, resultType: CameraResultType.Uri, quality: 95 }
  try {
    return [await fileOf(await Camera.getPhoto(wanted))]
  } catch (error) {
    console.warn('camera', error)
    if (!/cancel|denied/i.test(String((error as Error).message))) toast('拍照失败，请重试')
    return []
  }
}

/** The picture that came with this start. */
let rescued: File | undefined
/** Offers that picture once, when the user wants to add one again. */
export async function takeRescued() {
  const file = rescued
  rescued = undefined
  const question = { message: '要使用刚才拍的照片吗？', confirmText: '使用', cancelText: '重新选择' }
  return file && (await confirm(question)) ? file : undefined
}

export async function followCamera() {
  await App.addListener('appRestoredResult', async ({ pluginId, success, data }) => {
    if (pluginId !== 'Camera' || !success) return
    rescued = await fileOf(data)
    toast('刚才拍的照片还在，请再点一次添加', 4000)
  })
  await deleteOld().catch(() => {})
}

const day = 24 * 60 * 60 * 1000
/** Deletes the files that the camera has left in the app's folder, a full-size one for each picture. */
async function deleteOld() {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const directory = Directory.External
  for (const { name, mtime } of (await Filesystem.readdir({ path: 'Pictures', directory })).files)
    if (Date.now() - mtime > day) await Filesystem.deleteFile({ path: `Pictures/${name}`, directory })
}
