import { expect, test } from 'vitest'
import { gateView } from './gateView.ts'

test.each([
  ['/', true, 'ann', 'application'],
  ['/', true, 'ben', 'nothing'],
  ['/desktop-companion', true, 'ann', 'application'],
  ['/', true, '', 'signin'],
  ['/signup', true, '', 'signup'],
  ['/signup/', true, '', 'signin'],
  ['/desktop-companion', true, '', 'nothing'],
  ['/signin', false, '', 'nothing'],
])('%s, settled %s, user "%s" at the page of ann: %s', (path, isSettled, userId, view) => {
  expect(gateView({ path, isSettled, isAway: false, userId, readyUserId: 'ann' })).toBe(view)
})
