import { expect, test } from 'vitest'
import { setTasks } from './setTasks.ts'

test.each([
  ['one of two with the same beginning', '- [ ] buy milk\n- [ ] buy', [2], '- [ ] buy milk\n- [x] buy'],
  ['one in a quote, with a box in its text', '> 1. [X] a [ ] b', [1], '> 1. [x] a [ ] b'],
  ['one with non-breaking spaces', '-&nbsp;[\u00A0] a', [1], '-&nbsp;[x] a'],
  [
    'several, with any line breaks',
    '- [ ] $& a\r\n  - [x] b\r- [ ] c',
    [1, 2],
    '- [x] $& a\r\n  - [x] b\r- [ ] c',
  ],
  ['none if the line does not exist', 'a', [2_000_000_000, -1, Number.NaN], 'a'],
])('checks %s', (_, text, lines, ticked) => {
  expect(setTasks(text, lines, true)).toBe(ticked)
})

test('unchecks tasks', () => {
  expect(setTasks('- [X] a\n- [x] b', [1, 2], false)).toBe('- [ ] a\n- [ ] b')
})
