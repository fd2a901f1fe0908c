import { escapeAroundAddresses } from './escapeText.ts'

function readRows(text: string): string[][] {
  const rows: string[][] = [[]]
  for (const [, quoted, plain = '', end] of text.matchAll(/(?:"((?:[^"]|"")*)"|([^",\n]*))(,|\n|$)/g)) {
    rows.at(-1)?.push(quoted?.replaceAll('""', '"') ?? plain)
    if (end === '\n') rows.push([])
    if (end === '') break
  }
  return rows.filter((row) => row.some((cell) => cell !== ''))
}

/** Converts CSV to a Markdown table. */
export function csvTable(text: string): string {
  const [head = [], ...rows] = readRows(text)
  const cell = (value = '') => escapeAroundAddresses(value.trim()).replace(/\s*\n\s*/g, '<br>')
  const line = (cells: readonly string[]) => `| ${head.map((_, index) => cell(cells[index])).join(' | ')} |`
  return [line(head), `|${' --- |'.repeat(head.length)}`, ...rows.map(line)].join('\n')
}
