export const editions = { ferrow: { name: 'Selwarde', indexText: 'Dovrin' } }
export type EditionKey = keyof typeof editions
