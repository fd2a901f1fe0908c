import { expect, test } from 'vitest'
import { compactSheetHeight, sheetRelease } from './sheetRelease.ts'

const sheet = { height: 800, expandDistance: 600, canDismiss: true, expandedDrag: 'dismiss' } as const

test.each([
  // An expanded sheet of 800 px closes after 224, or after a hard flick.
  { isExpanded: true, travel: 223, velocity: 0.1, goal: 'expand' },
  { isExpanded: true, travel: 224, velocity: 0, goal: 'dismiss' },
  { isExpanded: true, travel: 48, velocity: 0.9, goal: 'dismiss' },
  { isExpanded: true, travel: 48, velocity: 0.8, goal: 'expand' },
  { isExpanded: true, travel: 20, velocity: 0.6, expandedDrag: 'collapse', goal: 'collapse' },
  { isExpanded: true, travel: 19, velocity: 0.6, expandedDrag: 'collapse', goal: 'expand' },
  { isExpanded: true, travel: 300, velocity: 2, canDismiss: false, goal: 'collapse' },
  { isExpanded: false, travel: 20, velocity: 0.6, goal: 'dismiss' },
  { isExpanded: false, travel: 300, velocity: 1, canDismiss: false, goal: 'collapse' },
  { isExpanded: false, travel: -179, velocity: 0, goal: 'collapse' },
  { isExpanded: false, travel: -180, velocity: 0, goal: 'expand' },
  { isExpanded: false, travel: -20, velocity: -0.6, goal: 'expand' },
  { isExpanded: false, travel: -20, velocity: 0.6, goal: 'collapse' },
] as const)('expanded $isExpanded, $travel px at $velocity px/ms: $goal', ({ goal, ...release }) => {
  expect(sheetRelease({ ...sheet, ...release })).toBe(goal)
})

test.each([
  [10.2, 600, 148],
  [100.2, 600, 205],
  [900, 600, 600],
])('content of %d px in at most %i px gets %i', (content, maximum, height) => {
  expect(compactSheetHeight(content, maximum)).toBe(height)
})
