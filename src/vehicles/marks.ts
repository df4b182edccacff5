/** A text in pieces, of which every second is the word that was looked for, taken as it is. */
export const piecesOf = (text: string, word: string) =>
  word
    ? String(text)
        .split(word)
        .flatMap((piece, place) => (place ? [word, piece] : [piece]))
    : [text]
