// Each pattern stops at the next delimiter of its kind: backtracking over a long line would take minutes.
const marks: [RegExp, string][] = [
  [/!\[([^[\]]*)\]\((?:[^()]|\([^()]*\))*\)/g, '$1'],
  [/\[([^[\]]+)\]\((?:[^()]|\([^()]*\))*\)/g, '$1'],
  [/`([^`]*)`/g, '$1'],
  [/(\*\*|__)(.+?)\1/g, '$2'],
  [/([*_])(.+?)\1/g, '$2'],
  [/~~(.+?)~~/g, '$1'],
  [/<[^<>]*>/g, ''],
]

/** The plain text of one line of Markdown. */
export const stripInlineMarkdown = (line: string): string =>
  marks.reduce((text, [mark, replacement]) => text.replace(mark, replacement), line).trim()
