/**
 * For the name on a card that is tapped as a whole: keys reach the card by it, and a screen reader calls it a button. The
 * click goes on to the card, which is `tappable`.
 */
export const opener = { role: 'button', tabindex: 0, class: 'opener' } as const
