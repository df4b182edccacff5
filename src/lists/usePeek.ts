/** What was answered longer ago is asked again. */
const freshness = 1000

/**
 * What is asked as soon as the finger goes down on a button is answered sooner than what waits for the tap to end. The
 * early answer is for the step that the button takes: it doesn't know what that has changed.
 */
export function usePeek<Answer, About extends unknown[] = []>(read: (...about: About) => Promise<Answer>) {
  let early: { answer: Promise<Answer>; until: number } | undefined
  return {
    peek(...about: About) {
      const asked = { answer: read(...about), until: Number.POSITIVE_INFINITY }
      const arrived = () => {
        asked.until = performance.now() + freshness
      }
      asked.answer.then(arrived, arrived)
      early = asked
    },
    readEarly(...about: About) {
      const { answer, until = 0 } = early ?? {}
      early = undefined
      return answer && performance.now() < until ? answer : read(...about)
    },
  }
}
