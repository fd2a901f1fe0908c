import { expect, test } from 'vitest'
import { customColors, customSwatches, defaultColors, mergeColors, recordColor } from './colors.ts'

const colors = Array.from({ length: 20 }, (_, index) => `#0000${(index + 16).toString(16)}`)

test('the palette has eight rows of ten colours', () => {
  expect(defaultColors).toHaveLength(80)
  expect(defaultColors[43]).toEqual({ name: 'light yellow 1', value: '#FFD966', isBrightColor: false })
  expect(customColors.map(({ value }) => value)).toEqual([
    '#783F04',
    '#666666',
    '#999999',
    '#6C9EEB',
    '#4C1130',
  ])
})

test.each([
  [['#123456'], '#ABCDEF', ['#abcdef', '#123456']],
  [['#123456', '#abcdef'], '#ABCDEF', ['#abcdef', '#123456']],
  [['#123456'], 'red', ['#123456']],
  [['#123456'], '#fe0000', ['#123456']],
])('of the recent colours %j, %j is the last used', (queue, color, recent) => {
  expect(recordColor(queue, color)).toEqual(recent)
})

test('the colours of a note come before the recent ones, and two rows of them are shown', () => {
  expect(mergeColors(['#123456'], ['#ABCDEF', 'red', '#FE0000', '#123456', '#abcdef'])).toEqual([
    '#abcdef',
    '#123456',
  ])
  const queue = mergeColors([], colors)
  expect(queue).toEqual(colors)
  expect(customSwatches(queue, undefined).slice(5)).toMatchObject(
    colors.slice(0, 14).map((value) => ({ value })),
  )
  const swatches = customSwatches(queue, '#ffff01')
  expect(swatches).toHaveLength(19)
  expect(swatches[5]).toEqual({ name: '#ffff01', value: '#ffff01', isBrightColor: true })
})
