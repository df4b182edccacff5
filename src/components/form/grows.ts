/**
 * Text areas grow with their text (`field-sizing` in the theme). Browsers that don't know this yet need the kit's script
 * for it, which measures the whole page whenever such a field appears.
 */
export const needsScript = !globalThis.CSS?.supports?.('field-sizing', 'content')
