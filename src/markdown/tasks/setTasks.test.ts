import { expect, test } from 'vitest'
import { setTasks } from './setTasks.ts'

test.each([
  ['one of two that begin alike', '- [ ] buy milk\n- [ ] buy', [2], '- [ ] buy milk\n- [x] buy'],
  ['one in a quote, with a box in its text', '> 1. [X] a [ ] b', [1], '> 1. [x] a [ ] b'],
  ['one with a hard blank', '-&nbsp;[\u00A0] a', [1], '-&nbsp;[x] a'],
  [
    'several, whatever ends their lines',
    '- [ ] $& a\r\n  - [x] b\r- [ ] c',
    [1, 2],
    '- [x] $& a\r\n  - [x] b\r- [ ] c',
  ],
  ['none where there is no line', 'a', [2_000_000_000, -1, Number.NaN], 'a'],
])('ticks %s', (_, text, lines, ticked) => {
  expect(setTasks(text, lines, true)).toBe(ticked)
})

test('clears what was ticked', () => {
  expect(setTasks('- [X] a\n- [x] b', [1, 2], false)).toBe('- [ ] a\n- [ ] b')
})
