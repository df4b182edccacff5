/**
 * True in browsers without `field-sizing`, by which text areas grow with their text. There the kit's script does it. It
 * is slow: it measures the whole page whenever such a field appears.
 */
export const needsScript = !globalThis.CSS?.supports?.('field-sizing', 'content')
