import { expect, test } from 'vitest'
import { pullOutcome } from './pullOutcome.ts'

test.each([
  ['y', 100, 0, undefined],
  ['y', 101, 0, 'trash'],
  ['y', 20, 651, 'trash'],
  ['y', -300, -900, undefined],
  ['x', 70, 0, undefined],
  ['x', 71, 0, 'previous'],
  ['x', -71, 0, 'next'],
  ['x', -20, -451, 'next'],
] as const)('along %s by %s px at %s px/s: %s', (axis, distance, velocity, outcome) => {
  expect(pullOutcome({ axis, distance, velocity })).toBe(outcome)
})
