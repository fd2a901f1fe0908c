import { expect, test } from 'vitest'
import { isRevision } from './isRevision.ts'

test.each([
  ['Buy bred', 'Buy bread', true],
  ['Buy bread', 'Buy bread\n\nCall mother', true],
  ['Buy bread', 'Today:\n\nBuy bread', true],
  ['Buy bread', 'Call mother', false],
  ['aaaa', 'a', false],
])('"%s" became "%s": a revision: %s', (before, now, expected) => {
  expect(isRevision(before, now)).toBe(expected)
})
