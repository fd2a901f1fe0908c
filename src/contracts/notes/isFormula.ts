/** A price with another one behind it, as in "$45-$50", or a variable with another one, as in "$HOME/bin:$PATH". */
const pairOfSigns = /\$(?:\d[^$]*\$\d|[A-Z]{3}[^$]*\$[A-Z\d]|[^$]*[/:=]\$\w)$/

/** Whether a text ends with two "$" that belong to prices or variables, and the character behind them. */
export const endsWithPrices = (text: string): boolean => pairOfSigns.test(text)

/** Whether a text between two "$" is a formula. Between prices and variables, there are spaces beside them, too. */
export const isFormula = (source: string, next = ''): boolean =>
  source.startsWith('$$') || (!/^\$\s|\s\$$/.test(source) && !endsWithPrices(source + next))
