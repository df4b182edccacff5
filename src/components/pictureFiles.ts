import { loading, toast } from '@/runtime/feedback'
import { stamp } from './watermark'

const known = ['png', 'jpg', 'jpeg', 'webp', 'gif']
const longestVideo = 100 * 1024 * 1024

/** Why a file can't be stored: others could not look at it, or it is too large. */
function refusalOf({ name, type, size }: File) {
  const [kind, format = ''] = type.split('/')
  if (kind === 'video') return size > longestVideo ? '文件大小超过系统上传限制：100MB' : ''
  return format && !known.includes(format) ? `不允许选择${name.split('.').pop()?.toLowerCase()}格式的文件` : ''
}

/** The chosen files as they are stored: pictures with their watermark, where there is one. The others are told. */
export async function prepareFiles(files: File[], marks: string[] = []) {
  const prepared: File[] = []
  const done = marks.length && files.length ? loading('图片处理中...') : () => {}
  for (const file of files) {
    const refusal = refusalOf(file)
    if (refusal) toast(refusal)
    else if (!marks.length || file.type.startsWith('video/')) prepared.push(file)
    else
      await stamp(file, marks).then(
        (stamped) => prepared.push(stamped),
        () => toast('图片处理失败，请重新选择'),
      )
  }
  done()
  return prepared
}
