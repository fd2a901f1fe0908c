import { expect, test } from 'vitest'
import { settingsTabMatches } from './settingsTabMatches.ts'

const preferences = { key: 'prefer', title: 'preference', keywords: ['font-size', 'theme', 'color', '颜色'] }

test.each([
  ['', true],
  ['…  !', true],
  ['Font Size', true],
  ['size, font', true],
  ['ＣＯＬＯＲ theme', true],
  ['颜色', true],
  ['grösse', true],
  ['font weight', false],
])('the search "%s" finds the preferences: %s', (query, isFound) => {
  const german = (key: string) => (key === 'font-size' ? 'Schriftgrösse' : key)
  expect(settingsTabMatches(preferences, query, german)).toBe(isFound)
})
