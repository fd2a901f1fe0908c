import { expect, test } from 'vitest'
import {
  avoidancePosition,
  clampPanelPosition,
  panelSize,
  rectsOverlap,
  rescaleMascotPosition,
} from './assistantGeometry.ts'

const wide = { width: 1280, height: 800 }

test('the panel fits into a low window', () => {
  const panel = panelSize({ width: 1024, height: 300 })
  expect(panel).toEqual({ width: 336, height: 276 })
  expect(clampPanelPosition({ x: -50, y: 5000 }, panel)).toEqual({ x: 12, y: 768 - 276 - 12 })
})

test.each([
  ['the corner', { x: 1200, y: 720 }, { x: 720, y: 520 }],
  ['the middle', { x: 604, y: 364 }, { x: 364, y: 264 }],
])('the mascot stays in %s when the window shrinks', (_, position, expected) => {
  expect(rescaleMascotPosition(position, wide, { width: 800, height: 600 }, 72)).toEqual(expected)
})

test.each([
  ['moves aside', { left: 1230, top: 700, right: 1270, bottom: 740 }, { x: 1146, y: 710 }],
  // Moves above the button, as there is no room on the left.
  ['moves up', { left: 60, top: 740, right: 1270, bottom: 780 }, { x: 1190, y: 656 }],
])('the mascot %s to free a button', (_, button, expected) => {
  expect(avoidancePosition({ x: 1190, y: 710 }, button, wide, 72)).toEqual(expected)
})

test('takes the nearest place where none is free', () => {
  const button = { left: 0, top: 0, right: 1280, bottom: 800 }
  expect(avoidancePosition({ x: 1000, y: 400 }, button, wide, 72)).toEqual({ x: 1200, y: 400 })
})

test('boxes overlap when they are closer than the gap', () => {
  const box = (left: number) => ({ left, right: left + 10, top: 0, bottom: 10 })
  expect([21, 22, 23].map((left) => rectsOverlap(box(0), box(left), 12))).toEqual([true, false, false])
})
