import { expect, test } from 'vitest'
import { textStyle } from './textStyle.ts'

test.each([
  ['#FEFF00', 'var(--text-color, black)'],
  ['rgb(254, 153, 0)', 'var(--text-color, black)'],
  ['#1300FF', 'var(--text-color, white)'],
  ['rgba(254, 255, 0, 0.1)', undefined],
  ['transparent', undefined],
])('text on %s has the colour %s, unless it has its own', (backgroundColor, color) => {
  expect(textStyle({ backgroundColor }).color).toBe(color)
  expect(textStyle({ backgroundColor, color: 'red' }).color).toBe('red')
})
