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

/**
 * Two low tones and a long buzz, for those who aren’t looking at the screen. Gives false, so that a page can refuse a
 * scan with `return alarm()`.
 */
export function alarm() {
  vibrate(300)
  ring('square', 220)
  return false
}

/** Speaks a message. Android's web view can't speak: there it rings. */
export function announce(text: string) {
  if (!('speechSynthesis' in globalThis)) return ring('sine', 880)
  const speech = new SpeechSynthesisUtterance(text)
  speech.lang = 'zh-CN'
  speechSynthesis.speak(speech)
}
