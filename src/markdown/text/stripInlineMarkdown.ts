import { withoutMarkup } from './withoutMarkup.ts'

// Each pattern stops at the next delimiter of its kind: backtracking over a long line would take minutes.
const marks: [RegExp, string][] = [
  [/!\[([^[\]]*)\]\((?:[^()]|\([^()]*\))*\)/g, '$1'],
  [/\[([^[\]]+)\]\((?:[^()]|\([^()]*\))*\)/g, '$1'],
  [/<[!/a-z][^<>]*>/gi, ''],
  [/(\*\*|__)(.+?)\1/g, '$2'],
  // Beside a blank, as in "5 * 3 * 2", it is text.
  [/\*(?!\s)([^*]*[^*\s])\*/g, '$1'],
  // Within words, as in "a_1 + a_2", they are text.
  [/(?<![\p{L}\p{N}])_((?:[^_]|\B_\B)+)_(?![\p{L}\p{N}])/gu, '$1'],
  [/~~(.+?)~~/g, '$1'],
]

/** The plain text of one line of Markdown. */
export const stripInlineMarkdown = (line: string): string =>
  withoutMarkup(line, (text) =>
    marks.reduce((rest, [mark, replacement]) => rest.replace(mark, replacement), text),
  ).trim()
