/** For a list that hardly ever changes. One that came back empty, or not at all, is asked for again. */
export function askedOnce<Row>(ask: () => Promise<Row[] | undefined>) {
  let known: Row[] | undefined
  return async () => {
    if (!known?.length) known = await ask()
    return known
  }
}
