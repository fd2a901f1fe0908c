import { expect, test } from 'vitest'
import { gateView } from './gateView.ts'

test.each([
  ['/', true, true, 'application'],
  ['/desktop-companion', true, true, 'application'],
  ['/', true, false, 'signin'],
  ['/signup', true, false, 'signup'],
  ['/signup/', true, false, 'signin'],
  ['/desktop-companion', true, false, 'nothing'],
  ['/signin', false, false, 'nothing'],
])('%s, settled %s, signed in %s: %s', (path, isSettled, isSignedIn, view) => {
  expect(gateView({ path, isSettled, isSignedIn })).toBe(view)
})
