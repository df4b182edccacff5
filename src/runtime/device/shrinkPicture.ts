/** Enough to read a number plate or a label by. */
const longestSide = 1600

/** A camera's pictures are many times larger than a phone's connection likes. Smaller ones stay as they are. */
export async function shrinkPicture(file: File): Promise<Blob> {
  const address = URL.createObjectURL(file)
  try {
    const picture = new Image()
    picture.src = address
    await picture.decode()
    const { naturalWidth: width, naturalHeight: height } = picture
    const scale = longestSide / Math.max(width, height)
    if (!(scale < 1)) return file
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(width * scale)
    canvas.height = Math.round(height * scale)
    canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
    return await new Promise((resolve) => canvas.toBlob((smaller) => resolve(smaller ?? file), file.type, 0.85))
  } catch {
    return file
  } finally {
    URL.revokeObjectURL(address)
  }
}
