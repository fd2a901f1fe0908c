/** A price with another one behind it, as in "$45-$50", or a variable with another one, as in "$HOME/bin:$PATH". */
const pairOfSigns = /\$(?:\d[^$]*\$\d|[A-Z]{3}[^$]*\$[A-Z\d]|[^$]*[/:=]\$\w)$/

/** Whether a text ends with two "$" that belong to prices or variables, and the character behind them. */
export const endsWithPrices = (text: string): boolean => pairOfSigns.test(text)

/** Whether there are spaces as between two prices. A formula with a "^" or a backslash may end with one that a phone has typed. */
const hasSpaces = /^\$\s|^[^\\^]*\s\$$/

/** Whether a text between two "$" is a formula. */
export const isFormula = (source: string, next = ''): boolean =>
  source.startsWith('$$') || (!hasSpaces.test(source) && !endsWithPrices(source + next))
