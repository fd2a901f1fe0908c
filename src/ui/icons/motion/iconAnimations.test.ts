import { expect, test } from 'vitest'
import { animatedDrawings } from '../drawings/animatedDrawings.ts'
import { flatDrawings } from '../drawings/flatDrawings.ts'
import { loadIconAnimation } from '../IconPlayer.ts'
import { aiMotionNames, iconAnimationNames, navigationIconNames } from '../iconTables.ts'
import { iconAnimation } from './iconAnimations.ts'
import { motions } from './motions.ts'
import { parsePath } from './parsePath.ts'

test('every animation that an icon can use exists', () => {
  const names = [
    ...iconAnimationNames.values(),
    ...aiMotionNames.values(),
    ...navigationIconNames.values(),
    ...Object.keys(flatDrawings).map((name) => `actions/${name}`),
    ...['dark', 'light', 'actions/computer', 'actions/plugin'],
    ...['waiting/tea', 'waiting/food', 'waiting/pizza'],
  ]
  expect(names.filter((name) => !iconAnimation(name))).toEqual([])
})

test('an unknown name fails, and is not tried again', async () => {
  const loading = loadIconAnimation('actions/unheard-of')
  await expect(loading).rejects.toThrow('Missing Iconly animation asset: actions/unheard-of')
  expect(loadIconAnimation('actions/unheard-of')).toBe(loading)
})

test('motions refer to existing drawings and strokes', () => {
  const drawings = new Map(Object.entries({ ...flatDrawings, ...animatedDrawings }))
  const wrong = Object.entries(motions).filter(([name, list]) => {
    const count = parsePath(drawings.get(name) ?? '').length
    return count === 0 || list.some(([, ...strokes]) => strokes.some((stroke) => stroke >= count))
  })
  expect(wrong.map(([name]) => name)).toEqual([])
})

test('parses corners, arcs and joins as curves', () => {
  // A circle of two arcs closes into four quarter curves, without a duplicate vertex.
  const [circle] = parsePath('M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0z')
  const corners = circle?.v.map((point) => point.map((value) => Math.round(value * 100) / 100))
  expect(corners).toEqual([
    [2, 12],
    [12, 22],
    [22, 12],
    [12, 2],
  ])
  expect(circle?.c).toBe(true)
  // Coordinates after a move are lines, and closing a subpath moves back to its start.
  expect(parsePath('M1 1 3 1v2zM5 5h-1').map(({ v }) => v)).toEqual([
    [
      [1, 1],
      [3, 1],
      [3, 3],
    ],
    [
      [5, 5],
      [4, 5],
    ],
  ])
})
