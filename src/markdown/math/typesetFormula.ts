import { typesetSafely } from './typesetSafely.ts'

const linkStart = '<a target="_blank" rel="noopener noreferrer" '

/** Formulas come from other people too: a link in one could run a script. */
const trust = ({ command, protocol = '' }: { command: string; protocol?: string }) =>
  ['\\href', '\\url'].includes(command) && ['http', 'https', 'mailto'].includes(protocol)

export const typesetFormula = (formula: string, isOnOwnLine: boolean): string =>
  typesetSafely(formula, {
    displayMode: isOnOwnLine,
    output: 'html',
    strict: false,
    throwOnError: false,
    maxSize: 20,
    trust,
  })
    // The text of the formula is escaped, so only real links match.
    .replaceAll('<a ', linkStart)
