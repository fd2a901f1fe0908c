import katex from 'katex'

const openLink = '<a target="_blank" rel="noopener noreferrer" href='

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
      // The one that formulas have in the editor, made anew: a formula may define its own, also for those after it.
      macros: { '\\f': '#1f(#2)' },
      maxSize: 20,
      trust,
    })
    // Signs of the formula itself are escaped: only real links match.
    .replaceAll('<a href=', openLink)
