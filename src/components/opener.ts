/**
 * Attributes for the name on a card that is tapped as a whole: with them, Tab and screen readers find a button. Its
 * click bubbles up to the card.
 */
export const opener = { role: 'button', tabindex: 0, class: 'opener' } as const
