/** Splits a text at the searched word. Every second piece is the word. */
export const piecesOf = (text: string, word: string) =>
  word
    ? String(text)
        .split(word)
        .flatMap((piece, place) => (place ? [word, piece] : [piece]))
    : [text]
