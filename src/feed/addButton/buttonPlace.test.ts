import { expect, test } from 'vitest'
import { placeFromStored, toStored } from './buttonPlace.ts'

const small = { width: 1000, height: 800 }

test.each([
  ['nowhere', undefined, { width: 1440, height: 900 }, { x: 1350, y: 740 }],
  ['in the middle', { x: 0.5, y: 0.5 }, small, { x: 500, y: 400 }],
  ['too close to the bottom right corner', { x: 0.99, y: 0.99 }, small, { x: 934, y: 734 }],
  ['outside the window', { x: -1, y: 0 }, small, { x: 16, y: 16 }],
  ['as strings', { x: '0.5', y: 0.5 }, small, { x: 910, y: 640 }],
])('a button that is stored %s', (_, stored, window, place) => {
  expect(placeFromStored(stored, window)).toEqual(place)
})

test('a stored position is restored', () => {
  const dropped = { x: 310, y: 120 }
  expect(placeFromStored(toStored(dropped, small), small)).toEqual(dropped)
})
