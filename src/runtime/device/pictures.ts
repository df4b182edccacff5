import { showImagePreview } from 'vant'
import { confirm } from '../feedback'
import { present } from '../overlay'
import { photograph, takeRescued } from './camera'
import { base64Of, fetchFile, keepFile, pictureName } from './files'
import { platform } from './phone'
import { Phone } from './plugins'

export type PictureSource = 'camera' | 'album'

interface Wanted {
  count?: number
  source?: PictureSource
  /** Allows videos, too, or only videos. */
  videos?: boolean | 'only'
  /** Asked before the camera opens. */
  mayTake?: () => Promise<boolean>
}

/** Lets the user take or choose pictures. Some phones don't keep to `count` and give more. */
export async function pickPictures({ count = 1, source, videos, mayTake }: Wanted = {}) {
  const rescued = videos !== 'only' && (await takeRescued())
  if (rescued) return [rescued]
  // Elsewhere the system asks whether to use the camera or the album; Android's web view goes straight to the album.
  if (!source && platform === 'android') {
    const { default: SourceSheet } = await import('./SourceSheet.vue')
    source = await present<PictureSource>(SourceSheet).done
    if (!source) return []
  }
  if (source === 'camera') {
    if (mayTake && !(await mayTake())) return []
    if (platform === 'android' && !videos) return photograph()
    // The camera opens only within seconds of a tap. The system's question for the permission may have taken longer.
    const isLate = navigator.userActivation?.isActive === false
    if (isLate && !(await confirm({ title: '提示', message: '相机可以使用了', confirmText: '拍照' }))) return []
  }
  return choose(count, videos === 'only' ? 'video/*' : videos ? 'image/*,video/*' : 'image/*', source)
}

function choose(count: number, kinds: string, source?: PictureSource): Promise<File[]> {
  const field = document.createElement('input')
  field.type = 'file'
  field.accept = kinds
  field.multiple = count > 1 && source !== 'camera'
  if (source === 'camera') field.setAttribute('capture', 'environment')
  field.style.display = 'none'
  return new Promise((resolve) => {
    const end = () => {
      removeEventListener('pointerdown', end, true)
      field.remove()
      resolve([...(field.files ?? [])])
    }
    field.addEventListener('change', end)
    field.addEventListener('cancel', end)
    // Older web views have no `cancel`: there the next touch on the page ends it.
    addEventListener('pointerdown', end, true)
    document.body.append(field)
    field.click()
  })
}

/** Lets the user choose a file of any kind. */
export const pickFile = async () => (await choose(1, '*/*'))[0]

export function previewPictures(images: string[], startPosition = 0) {
  if (images.length) showImagePreview({ images, startPosition })
}

/** Saves a picture in the album, or in a browser's downloads. False when the user cancels. */
export async function savePicture(picture: string | Blob) {
  const blob = typeof picture === 'string' ? await fetchFile(picture) : picture
  const name = pictureName(blob)
  if (platform === 'android') {
    await Phone.savePicture({ name, type: blob.type, data: await base64Of(blob) })
    return true
  }
  if (platform === 'ios') {
    const { Share } = await import('@capacitor/share')
    return Share.share({ files: [await keepFile(name, blob)] }).then(
      () => true,
      () => false,
    )
  }
  const link = document.createElement('a')
  link.href = URL.createObjectURL(blob)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 10_000)
  return true
}
