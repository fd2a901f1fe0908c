import { expect, test } from 'vitest'
import { changedPart } from './changedPart.ts'

const old = 'Conversation on Monday about custody, the child Jonas is 6 years old.'
const next = 'The next one is on Friday at ten, with his father and the school.'

test.each([
  ['a short text', 'Sow the beans in May', 'Sow the beans', 'Sow the beans in May'],
  ['a new text', old, undefined, 'Conversation on Monday about custody, the child Jonas is 6 y…'],
  ['words at the end', `${old} Call her`, old, '…about custody, the child Jonas is 6 years old. Call her'],
  [
    'words further on',
    `${old} ${next}`,
    old,
    '…is 6 years old. The next one is on Friday at ten, with his f…',
  ],
  ['a removed end', old, `${old} ${next}`, '…on Monday about custody, the child Jonas is 6 years old.'],
])('%s is shown where it has changed', (_, text, former, part) => {
  expect(changedPart(text, former)).toBe(part)
})
