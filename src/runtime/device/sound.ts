import { vibrate } from './phone'

let speaker: AudioContext | undefined
/** Two short tones. */
function ring(type: OscillatorType, frequency: number) {
  speaker ??= new AudioContext()
  const now = speaker.currentTime
  for (const start of [now, now + 0.18]) {
    const tone = speaker.createOscillator()
    tone.type = type
    tone.frequency.value = frequency
    tone.connect(speaker.destination)
    tone.start(start)
    tone.stop(start + 0.12)
  }
}

/** Two low tones and a long buzz: something went wrong, and nobody may be looking. Whoever hears a scan gives it back. */
export function alarm() {
  vibrate(300)
  ring('square', 220)
  return false
}

/** Says a message aloud. Android's web view can't speak, and rings. */
export function announce(text: string) {
  if (!('speechSynthesis' in globalThis)) return ring('sine', 880)
  const speech = new SpeechSynthesisUtterance(text)
  speech.lang = 'zh-CN'
  speechSynthesis.speak(speech)
}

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
