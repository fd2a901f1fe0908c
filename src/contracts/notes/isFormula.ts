/**
 * Where a "$" begins a price, a variable or the cell of a table, and another one behind it does, too: "$45-$50", "$HOME/bin:$PATH",
 * "$B$2" or "$a+$b". No formula ends with an operator, except raised as in "$H^+$", as a space in "$\,$", or as the hyphen of
 * "$p-$value".
 */
const pairOfSigns = new RegExp(
  [
    /\d[^$]*\$\d/,
    /[A-Z]{3}[^$]*\$[A-Z\d]/,
    /[A-Z]{1,2}(?:\d[^$\\]*)?\$\d/,
    /[^$]*[/:=]\$\w/,
    /[^$]*[^$^_\\][+*<>&,;("]\$\w/,
    /(?:[A-Z]{0,2}\d+-\$[A-Z]|[a-z]{2}\w+-\$[a-z])/,
    // A member of an object.
    /[^$]*->[^$]*\$[a-z]/,
    // The next line of a program begins with a variable.
    /[^$\n]*\n[^$]*\$[A-Za-z]/,
  ]
    .map(({ source }) => `\\$${source}$`)
    .join('|'),
)

/** Whether a text ends with two "$" that belong to prices or variables, and the character behind them. */
export const endsWithPrices = (text: string): boolean => pairOfSigns.test(text)

/** Whether there are spaces as between two prices. A formula with a "^" or a backslash may end with one that a phone has typed. */
const hasSpaces = /^\$\s|^[^\\^]*\s\$$/

/** Whether a text between two "$" is a formula. */
export const isFormula = (source: string, next = ''): boolean =>
  source.startsWith('$$') || (!hasSpaces.test(source) && !endsWithPrices(source + next))
