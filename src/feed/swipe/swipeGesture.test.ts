import { expect, test } from 'vitest'
import { directionOf, isOpenAfter, liftedPlace, swipedTo } from './swipeGesture.ts'

test.each([
  [-11, 0, undefined],
  [-20, 5, 'horizontal'],
  [-20, 14, 'vertical'],
  [3, 40, 'vertical'],
])('a move by %s, %s is %s', (dx, dy, direction) => {
  expect(directionOf(dx, dy)).toBe(direction)
})

test('a card opens beyond half of its actions, and never moves further than these', () => {
  expect([isOpenAfter(-79), isOpenAfter(-81)]).toEqual([false, true])
  expect([swipedTo(0, -500), swipedTo(-160, 500), swipedTo(-160, 40)]).toEqual([-160, 0, -120])
})

test('a tall card is lifted as a part of the screen', () => {
  expect(liftedPlace(3000, 844).height).toBeCloseTo(287, 0)
  expect(liftedPlace(3000, 300)).toMatchObject({ height: 168, top: 16 })
})
