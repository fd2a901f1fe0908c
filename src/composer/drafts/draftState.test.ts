import { expect, test } from 'vitest'
import { draftState } from './draftState.ts'

const callout = (id: string) => `<callout icon="💡"${id}>\n\nRain\n\n</callout>`

test.each([
  ['is done when the note has its text', 'done', { content: 'one, two', base: 'one' }, 'one, two'],
  ['is continued while the note is as it was', 'current', { content: 'one, two', base: 'one' }, 'one'],
  ['of an older client is continued', 'current', { content: 'one, two' }, 'three'],
  ['is outdated once the note has changed', 'outdated', { content: 'one, two', base: 'one' }, 'one\n\nthree'],
  ['is done if the note goes on from it', 'done', { content: 'one, two', base: 'one' }, 'one, two\n\nthree'],
  [
    'is outdated although its letters occur in the note',
    'outdated',
    { content: 'cat', base: 'dog' },
    'catalog',
  ],
  ['is done without words', 'done', { content: ' \u200B', base: 'one' }, 'one'],
  [
    'that only formats differently is done',
    'done',
    { content: '- one\n- two', base: '* one\n* two' },
    '* one\n* two\n* three',
  ],
  [
    'is current if the note has only got ids',
    'current',
    { content: `${callout(' id="aaaaaaaaaa"')}\n\nSun`, base: callout('') },
    callout(' id="bbbbbbbbbb"'),
  ],
])('a draft %s: %s', (_, state, draft, note) => {
  expect(draftState(draft, note)).toBe(state)
})
