import { expect, test } from 'vitest'
import { isTooComplex } from './isTooComplex.ts'
import { markdownToHtml } from './markdownToHtml.ts'

test.each([
  '*a_ ',
  '> ',
  '- ',
  '1. ',
  '\\[a] ',
  '[a][',
  '> *a_\n',
  '|*a_\n',
  '*a_\n#b ',
  '](',
  '~~a',
  '<a ',
  '&',
  '=\n',
  'a\n=\n\n',
])('a long text of only %j does not block the page', (part) => {
  const text = part.repeat(100_000 / part.length)
  // Of this thread alone: on a busy machine, any text takes long.
  const before = process.threadCpuUsage()
  expect(isTooComplex(text) || markdownToHtml(text)).toBeTruthy()
  expect(isTooComplex(`${text}\n\n${'>'.repeat(80)}`)).toBe(true)
  expect(process.threadCpuUsage(before).user / 1000).toBeLessThan(5000)
})

test('long ordinary notes are not too complex', () => {
  const text = '**a** _b_ [c](d)\n'
  for (const note of [`- ${text}`, `${text}\n`, `> ${text}>\n`])
    expect(isTooComplex(note.repeat(3000))).toBe(false)
})

const markers = '*a_\n'.repeat(3000)
const tableOf = (columns: number, row: string, rows: number) =>
  `${'|a'.repeat(columns)}\n${'|-'.repeat(columns)}\n${`${row}\n`.repeat(rows)}`

test.each([
  ['a chart of many points', false, `\`\`\`echarts\n${'[1,2],'.repeat(2001)}\n\`\`\``],
  ['a divider as wide as a mail', false, `${'- '.repeat(40)}\n${'* '.repeat(40)}`],
  ['what a terminal printed', false, `\`\`\`\n${'>'.repeat(80)}\n\`\`\``],
  ['the same in a list', false, `1. Run\n   \`\`\`\n   ${'>'.repeat(80)}\n   \`\`\``],
  ['the same outside of code', true, `\`\`\`\n${'>'.repeat(80)}\n\`\`\`\n\n${'>'.repeat(80)}`],
  ['a chat of many lines', false, '\\[01.02.24, 10:30:15] Ann: Hello\\\n'.repeat(3000)],
  ['a long table of links', false, tableOf(2, '| [a_b](c_d) | **e** |', 600)],
  ['a table whose rows are padded with empty cells', true, tableOf(400, 'x', 400)],
  ['the same in a quote', true, tableOf(400, 'x', 400).replace(/^/gm, '> ')],
  ['a text that only looks like a table', true, `a\n|-|-|\n${markers}`],
  ['a text that only looks like code', true, `<div>\n\`\`\`\n\n${markers}`],
  ['a long URL, referenced thousands of times', true, `${'[A]\n\n'.repeat(2000)}[a]: /${'x'.repeat(20_000)}`],
  [
    'a large inline image among links',
    false,
    `![][a]${'[b](c) '.repeat(200)}\n\n[a]: data:${'x'.repeat(90_000)}`,
  ],
  ['a cell full of markers', true, tableOf(1, '*a_ '.repeat(3000), 1)],
  ['a heading full of markers', true, `- # ${'*a_ '.repeat(3000)}`],
  ['an underlined one', true, `${markers}===`],
  ['a formula before the math plugins have loaded', true, `$$\n${markers}$$`],
])('%s is too complex: %s', (_, expected, note) => {
  expect(isTooComplex(note)).toBe(expected)
})
