/** Plays a sound. A page that nobody has touched yet stays silent. */
export const playSound = (url: string) =>
  new Audio(url).play().then(
    () => true,
    () => false,
  )

/** Records until the function returned is called, which gives the recording. Rejects without a microphone. */
export async function record() {
  if (!navigator.mediaDevices) throw new Error('no microphone')
  const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
  const recorder = new MediaRecorder(microphone)
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  recorder.start()
  return () =>
    new Promise<Blob>((resolve) => {
      recorder.onstop = () => {
        for (const track of microphone.getTracks()) track.stop()
        resolve(new Blob(parts, { type: recorder.mimeType }))
      }
      recorder.stop()
    })
}
