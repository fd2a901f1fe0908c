import { expect, test } from 'vitest'
import { placeFromStored, toStored } from './buttonPlace.ts'

const small = { width: 1000, height: 800 }

test.each([
  ['nowhere yet', undefined, { width: 1440, height: 900 }, { x: 1350, y: 740 }],
  ['in the middle', { x: 0.5, y: 0.5 }, small, { x: 500, y: 400 }],
  ['too near to the lower right corner', { x: 0.99, y: 0.99 }, small, { x: 934, y: 734 }],
  ['outside of the window', { x: -1, y: 0 }, small, { x: 16, y: 16 }],
  ['in words', { x: '0.5', y: 0.5 }, small, { x: 910, y: 640 }],
])('a button that is stored %s', (_, stored, window, place) => {
  expect(placeFromStored(stored, window)).toEqual(place)
})

test('a button comes back to where it was dropped', () => {
  const dropped = { x: 310, y: 120 }
  expect(placeFromStored(toStored(dropped, small), small)).toEqual(dropped)
})
