/**
 * What is asked as soon as the finger goes down on a button is answered sooner than what waits for the tap to end. The
 * early answer is for the step that the button takes: it doesn't know what that has changed.
 */
export function usePeek<Answer, About extends unknown[] = []>(read: (...about: About) => Promise<Answer>) {
  let early: { at: number; answer: Promise<Answer> } | undefined
  return {
    peek(...about: About) {
      early = { at: performance.now(), answer: read(...about) }
    },
    readEarly(...about: About) {
      const { at, answer } = early ?? {}
      early = undefined
      return answer && performance.now() - at! < 1000 ? answer : read(...about)
    },
  }
}
