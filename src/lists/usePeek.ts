/** An early answer is used for so many milliseconds. */
const freshness = 1000

/**
 * Saves time on slow networks: call `peek` on `pointerdown` of a button, and `readEarly` in its click handler. That
 * gives the answer to `peek` if it is fresh, once, and otherwise reads.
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
