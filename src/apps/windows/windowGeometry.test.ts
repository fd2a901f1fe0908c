import { afterEach, expect, test } from 'vitest'
import {
  clampWindowPosition,
  maximizedViewRect,
  type Point,
  type ResizeDirection,
  resizeViewRect,
} from './windowGeometry.ts'
import { initialViewRect } from './windowPlaces.ts'

const viewport = { width: 1000, height: 800 }
const size = { width: 300, height: 400 }
const minimum = { width: 280, height: 180 }

afterEach(() => localStorage.clear())

test.each([
  [
    { x: -50, y: 900 },
    { x: 12, y: 388 },
  ],
  [
    { x: 950, y: -1 },
    { x: 688, y: 12 },
  ],
])('a window that is moved to %o stays in view', (point, expected) => {
  expect(clampWindowPosition(point, size, viewport)).toEqual(expected)
})

test.each<[ResizeDirection, Point, object]>([
  ['se', { x: 50, y: 60 }, { x: 100, y: 100, width: 350, height: 460 }],
  ['nw', { x: 50, y: 60 }, { x: 120, y: 160, width: 280, height: 340 }],
  ['w', { x: -500, y: 0 }, { x: 12, y: 100, width: 388, height: 400 }],
  ['e', { x: 5000, y: 0 }, { x: 100, y: 100, width: 600, height: 400 }],
  ['n', { x: 0, y: 5000 }, { x: 100, y: 320, width: 300, height: 180 }],
  ['s', { x: 0, y: 5000 }, { x: 100, y: 100, width: 300, height: 688 }],
])('pulled at its edge %s by %o, a window keeps the opposite one', (direction, pointer, expected) => {
  const gesture = { direction, start: { x: 0, y: 0 }, origin: { x: 100, y: 100, ...size } }
  expect(resizeViewRect(gesture, pointer, minimum, viewport, { width: 600 })).toEqual(expected)
})

test('a window that grows in height alone keeps its column when it is maximised', () => {
  const current = { x: 100, y: 100, ...size }
  expect(maximizedViewRect(viewport, {}, 12, 'vertical', current)).toEqual({
    x: 100,
    y: 12,
    width: 300,
    height: 776,
  })
  expect(maximizedViewRect(viewport, { width: 600 })).toEqual({ x: 200, y: 12, width: 600, height: 776 })
})

test('a window opens where its user left it, in a smaller browser where it fits', () => {
  const view = { appId: 'org.example', viewId: 'beans' }
  const open = (user: string, room = viewport) => initialViewRect(view, user, size, minimum, {}, room)
  const corner = { x: 676, y: 296, ...size }
  expect(open('ann')).toEqual(corner)
  // In a low window, it covers neither the assistant nor the header's buttons.
  expect(open('ann', { width: 1000, height: 450 })).toEqual({ x: 400, y: 26, ...size })

  localStorage.setItem('quenzo:custom-view-position:org.example:beans', '{"x":40,"y":50}')
  localStorage.setItem('quenzo:custom-view-size:org.example:beans', '{"width":310,"height":320}')
  expect(open('ann')).toEqual({ x: 40, y: 50, width: 310, height: 320 })

  localStorage.setItem(
    'quenzo:floating-window:v1:ann:org.example:beans',
    '{"x":0,"y":0,"width":500,"height":400}',
  )
  expect(open('ann', { width: 300, height: 200 })).toEqual({ x: 12, y: 12, width: 276, height: 176 })
  localStorage.setItem('quenzo:floating-window:v1:bob:org.example:beans', '{"x":0}')
  expect(open('bob')).toEqual({ x: 40, y: 50, width: 310, height: 320 })
})
