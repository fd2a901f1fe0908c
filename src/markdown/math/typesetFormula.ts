import katex from 'katex'
import { boundedMacros } from './boundedMacros.ts'

const openLink = '<a target="_blank" rel="noopener noreferrer" '

/** Whoever wrote the note chose the links in it: an address may be anything, a script too. */
const trust = ({ command, protocol = '' }: { command: string; protocol?: string }) =>
  ['\\href', '\\url'].includes(command) && ['http', 'https', 'mailto'].includes(protocol)

export const typesetFormula = (formula: string, isOnOwnLine: boolean): string =>
  katex
    .renderToString(formula, {
      displayMode: isOnOwnLine,
      output: 'html',
      strict: false,
      throwOnError: false,
      macros: boundedMacros(formula),
      maxSize: 20,
      trust,
    })
    // Signs of the formula itself are escaped: only real links match.
    .replaceAll('<a ', openLink)
