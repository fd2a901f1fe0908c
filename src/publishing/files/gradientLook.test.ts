import { expect, test, vi } from 'vitest'
import { gradientLook } from './gradientLook.ts'

test.each([
  ['speed=2&turn=-90', { '--gradient-speed': '2', '--gradient-turn': '-90' }],
  [
    'speed=0&brightness=99&grain=-1',
    { '--gradient-speed': '0.1', '--gradient-brightness': '1.5', '--gradient-grain': '0' },
  ],
  ['speed=&distance=far&grain=NaN', {}],
])('a background with %s', (query, style) => {
  vi.stubGlobal('CSS', { supports: () => false })
  expect(gradientLook(`https://gradients.example/?${query}`).style).toEqual(style)
})
