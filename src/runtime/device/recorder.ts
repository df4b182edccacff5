/** Records sound. The browser asks for the permission to use the microphone. */

export interface Recording {
  /** Ends the recording and gives it. */
  stop: () => Promise<Blob>
}

/** Enough for speech, and the files stay small. Phones that can't do it use a rate of their own. */
const sampleRate = 8000

/** Rejects with a `NotAllowedError` when the user refuses the microphone. */
export async function record(): Promise<Recording> {
  if (!navigator.mediaDevices || typeof MediaRecorder === 'undefined') throw new Error('此设备不能录音')
  const microphone = await navigator.mediaDevices.getUserMedia({ audio: { sampleRate, channelCount: 1 } })
  const release = () => {
    for (const track of microphone.getTracks()) track.stop()
  }
  try {
    const recorder = new MediaRecorder(microphone)
    const parts: Blob[] = []
    recorder.ondataavailable = ({ data }) => parts.push(data)
    const ended = new Promise<Blob>((resolve, reject) => {
      recorder.onstop = () => resolve(new Blob(parts, { type: recorder.mimeType }))
      recorder.onerror = (event) => reject((event as ErrorEvent).error ?? new Error())
    }).finally(release)
    // When the page closes, nobody calls `stop`: its failure isn't an unhandled one.
    ended.catch(() => {})
    recorder.start()
    return {
      stop() {
        if (recorder.state !== 'inactive') recorder.stop()
        return ended
      },
    }
  } catch (error) {
    release()
    throw error
  }
}
