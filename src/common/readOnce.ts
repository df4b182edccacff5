/** Reads a list once and remembers it. Reads again if it was empty or failed. */
export function readOnce<Row>(read: () => Promise<Row[] | undefined>) {
  let known: Row[] | undefined
  return async () => {
    if (!known?.length) known = await read()
    return known
  }
}
