import { expect, test } from 'vitest'
import { startOfText } from './startOfText.ts'

test.each([
  ['short', 9, 'short'],
  ['ab👩‍👩‍👧', 6, 'ab'],
  ['ab👩‍👩‍👧c', 10, 'ab👩‍👩‍👧'],
  ['हिन्दी', 1, 'ह'],
  ['क हिन्दी', 3, 'क '],
  ['cafe\u0301s', 4, 'caf'],
  ['กำลังใจ', 3, 'กำ'],
])('%s is cut after %i units between two letters', (text, longest, start) => {
  expect(startOfText(text, longest)).toBe(start)
})
