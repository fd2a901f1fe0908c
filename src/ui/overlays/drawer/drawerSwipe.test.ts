import { expect, test } from 'vitest'
import { drawerWidth, endsOpen, swipeAxis } from './drawerSwipe.ts'

test.each([
  [375, 285],
  [390, 296.4],
  [600, 320],
  [320, 240],
  [60, 0],
])('on a screen of %i px the drawer is %d px wide', (viewport, width) => {
  expect(drawerWidth(viewport)).toBeCloseTo(width)
})

test.each([
  { x: 11, y: 3, isOpen: false, axis: 'pending' },
  { x: 18, y: 10, isOpen: false, axis: 'horizontal' },
  { x: 17, y: 10, isOpen: false, axis: 'cancelled' },
  { x: 4, y: -40, isOpen: false, axis: 'cancelled' },
  { x: -20, y: 0, isOpen: false, axis: 'cancelled' },
  { x: -20, y: 0, isOpen: true, axis: 'horizontal' },
  { x: 20, y: 0, isOpen: true, axis: 'cancelled' },
])('a touch that moves by $x, $y, open $isOpen: $axis', ({ x, y, isOpen, axis }) => {
  expect(swipeAxis(x, y, isOpen)).toBe(axis)
})

test.each([
  { wasOpen: false, share: 0.41, speed: 0, isOpen: false },
  { wasOpen: false, share: 0.42, speed: 0, isOpen: true },
  { wasOpen: false, share: 0.1, speed: 0.5, isOpen: true },
  { wasOpen: true, share: 0.59, speed: 0, isOpen: true },
  { wasOpen: true, share: 0.58, speed: 0, isOpen: false },
  { wasOpen: true, share: 0.9, speed: -0.5, isOpen: false },
])(
  'released at $share with $speed px/ms, open before $wasOpen: open $isOpen',
  ({ wasOpen, share, speed, isOpen }) => {
    expect(endsOpen(wasOpen, share, speed)).toBe(isOpen)
  },
)
