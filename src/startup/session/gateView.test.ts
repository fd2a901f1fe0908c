import { expect, test } from 'vitest'
import { gateView } from './gateView.ts'

test.each([
  ['/', true, 'ready', 'application'],
  ['/', true, 'awaited', 'nothing'],
  ['/desktop-companion', true, 'ready', 'application'],
  ['/', true, 'none', 'signin'],
  ['/signup', true, 'none', 'signup'],
  ['/signup/', true, 'none', 'signin'],
  ['/desktop-companion', true, 'none', 'nothing'],
  ['/signin', false, 'none', 'nothing'],
] as const)('%s, settled %s, user %s: %s', (path, isSettled, user, view) => {
  expect(gateView({ path, isSettled, user })).toBe(view)
})
