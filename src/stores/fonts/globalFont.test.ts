import { expect, test } from 'vitest'
import { applyGlobalFont, clampFontSize, clampFontWeight } from './globalFont.ts'

test.each([
  [12.4, 13],
  [17.6, 18],
  [25, 20],
  ['18', 18],
  [null, 13],
  [undefined, 16],
  ['abc', 16],
])('the font size %j becomes %i', (value, size) => {
  expect(clampFontSize(value)).toBe(size)
})

test.each([
  [449, 400],
  [450, 500],
  [900, 700],
  [250, 300],
  [undefined, 400],
])('the font weight %j becomes %i', (value, weight) => {
  expect(clampFontWeight(value)).toBe(weight)
})

test('the text size of notes scales with the font size', () => {
  applyGlobalFont(18, 500)
  const { style } = document.documentElement
  expect([style.fontSize, style.getPropertyValue('--app-content-font-size')]).toEqual(['18px', '15.75px'])
  expect(document.body.style.fontWeight).toBe('500')
})
