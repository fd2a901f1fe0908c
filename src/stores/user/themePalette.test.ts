import { expect, test } from 'vitest'
import { parseHexColor } from '../../ui/luminance.ts'
import { primaryTextColour, readableForeground, themePalette } from './themePalette.ts'

const light = 'hsl(210 40% 98%)'
const black = '#000000'

test.each([
  ['#abc', [170, 187, 204]],
  ['abcdef', [171, 205, 239]],
  [' #FFF ', [255, 255, 255]],
  ['#ggg', null],
  ['#12345', null],
  ['##123', null],
  ['', null],
])('"%s" is the colour %j', (text, rgb) => {
  expect(parseHexColor(text)).toEqual(rgb)
})

test.each([
  [undefined, 'dark', '#FFE45C', '#4A3900', '#FFE45C'],
  [undefined, 'light', '#FFE45C', '#4A3900', '#8E7300'],
  ['red', 'light', '#FFE45C', '#4A3900', '#8E7300'],
  ['#FFCC00', 'dark', '#CA8A04', black, '#CA8A04'],
  ['#FFCC00', 'light', '#CA8A04', light, '#9E6C03'],
  [black, 'dark', '#f9f9f9', black, '#f9f9f9'],
  [black, 'light', black, light, black],
  ['#FFFFFF', 'dark', '#FFFFFF', black, '#FFFFFF'],
  ['#FFFFFF', 'light', '#111111', light, '#111111'],
  ['#FFE45C', 'light', '#FFE45C', black, '#857730'],
  ['#7c3aed', 'dark', '#7c3aed', light, '#9F6FF2'],
  ['2563eb', 'light', '#2563eb', light, '#2563eb'],
] as const)(
  'the accent %s in the %s theme: %s, with %s on it and %s for text',
  (colour, theme, ...expected) => {
    const { primary, foreground } = themePalette(colour, theme)
    expect([primary, foreground, primaryTextColour(colour, theme)]).toEqual(expected)
  },
)

test('text on an invalid colour is black', () => {
  expect(['#777', '#ddd', 'none'].map(readableForeground)).toEqual([light, black, black])
})
