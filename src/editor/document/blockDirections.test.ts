/*
 * Parses short Markdown notes and compares the directions of their top-level blocks, in order,
 * with a row of expected ones.
 */
import { expect, test } from 'vitest'
import { parseNote } from '../markdown/parseNote.ts'
import { blockDirections } from './blockDirections.ts'

test.each([
  ['a line follows its own first letter', 'Hello\n\nمرحبا\n\nHello', 'ltr rtl ltr'],
  [
    'one without letters follows the line before',
    '12\n\nمرحبا\n\n34 (5)\n\n```js\na\n```\n\nHello',
    '- rtl rtl rtl ltr',
  ],
  ['items stand on one side', '- 1\n- مرحبا\n  - Hello\n- Hello', 'rtl rtl rtl rtl'],
  [
    'tags and addresses count for less than words',
    '#work مرحبا\n\nhttps://a.b مرحبا\n\n#work',
    'rtl rtl ltr',
  ],
  ['a Latin name at its start does not turn an Arabic list', '- Nescafé ذهبي\n- سكر', 'rtl rtl'],
  ['an Arabic quote may begin with a number', '> 5 مرحبا', 'rtl'],
])('%s', (_, markdown, directions) => {
  const blocks = parseNote(markdown)
  // A "-" marks a block without a direction: "12" has no letters and no line before it to follow.
  // Each call passes the same array, so the map is computed once.
  expect(blocks.map((block) => blockDirections(blocks).get(block) ?? '-').join(' ')).toBe(directions)
})
