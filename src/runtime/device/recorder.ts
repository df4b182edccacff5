/** Records what is said in front of the phone. Web views of phones ask for the microphone by themselves. */

export interface Recording {
  /** Ends it and gives the sound. */
  stop: () => Promise<Blob>
}

/** Calls are understood at this rate, and their notes stay small. Phones that can't, take their own. */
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
    // Nobody may ask for it, when the page closes.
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
