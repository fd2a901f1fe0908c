import { withoutMarkup } from './withoutMarkup.ts'

// Each pattern stops at the next delimiter of its kind: backtracking over a long line would take minutes.
const marks: [RegExp, string][] = [
  [/!\[([^[\]]*)\]\((?:[^()]|\([^()]*\))*\)/g, '$1'],
  [/\[([^[\]]+)\]\((?:[^()]|\([^()]*\))*\)/g, '$1'],
  [/<[^<>]*>/g, ''],
  [/(\*\*|__)(.+?)\1/g, '$2'],
  [/([*_])(.+?)\1/g, '$2'],
  [/~~(.+?)~~/g, '$1'],
]

/** The plain text of one line of Markdown. */
export const stripInlineMarkdown = (line: string): string =>
  withoutMarkup(line, (text) =>
    marks.reduce((rest, [mark, replacement]) => rest.replace(mark, replacement), text),
  ).trim()
