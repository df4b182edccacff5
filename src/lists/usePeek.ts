/**
 * What is asked as soon as the finger goes down on a button is answered sooner than what waits for the tap to end. The
 * early answer is for the step that the button takes: it doesn't know what that has changed.
 */
export function usePeek<Answer>(read: () => Promise<Answer>) {
  let early: { at: number; answer: Promise<Answer> } | undefined
  return {
    peek() {
      early = { at: performance.now(), answer: read() }
    },
    readEarly() {
      const { at, answer } = early ?? {}
      early = undefined
      return answer && performance.now() - at! < 1000 ? answer : read()
    },
  }
}
