import { expect, test } from 'vitest'
import { readingMeasure, walkHeading } from './walkText.ts'

test.each([
  ['anything', '  A title ', 'A title'],
  ['\n \n## A *bold* plan', null, 'A bold plan'],
  ['<img src="/api/file/a.png" width="300" />\n\nThe hills', null, 'The hills'],
  ['![hills](/a.png)\nAt seven', ' ', 'At seven'],
  ['---\ntags: a\n---\nAfter the properties', null, 'After the properties'],
  ['*For* $a_1 > 0$', null, 'For $a_1 > 0$'],
  ['<!-- hidden -->Costs \\$5', null, 'Costs $5'],
  ['- [Well-known](/detail?id=1) since 2024-12-25', null, 'Well-known since 2024-12-25'],
  ['- [x] _Read_ a_1 + a_2, 2\\*3, x >= 1', null, 'Read a_1 + a_2, 2*3, x >= 1'],
  ['$$\nx^2\n$$\n\nSquares', null, 'x^2'],
  ['x'.repeat(100), null, 'x'.repeat(72)],
  [`${'x'.repeat(71)}👣👣`, null, `${'x'.repeat(71)}👣`],
])('%j with the title %j is headed %j', (content, title, heading) => {
  expect(walkHeading({ content, title })).toBe(heading)
})

test.each([
  ['', 0, 1],
  ['记忆 walk 2', 4, 1],
  ['word '.repeat(420), 420, 1],
  ['word '.repeat(421), 421, 2],
])('%j has %s words and takes %s minutes', (content, units, minutes) => {
  expect(readingMeasure({ content })).toEqual({ units, minutes })
})
