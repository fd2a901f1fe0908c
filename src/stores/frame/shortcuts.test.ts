/*
 * Checks how key presses are compared with accelerators, how shortcuts stored on the device
 * override the defaults, and how accelerators are displayed.
 */
import { afterEach, expect, test } from 'vitest'
import { formatShortcut, loadShortcuts, matchShortcut } from './shortcuts.ts'

afterEach(() => localStorage.clear())

const press = (key: string, held: Partial<KeyboardEventInit> = {}) =>
  new KeyboardEvent('keydown', { key, ...held })

// "л" is not an ASCII character, so the position KeyK decides. "t" is one, so the character
// decides and the same position does not match.
test.each([
  { key: 'k', held: { ctrlKey: true }, matches: true },
  { key: 'K', held: { metaKey: true }, matches: true },
  { key: 'k', held: { ctrlKey: true, shiftKey: true }, matches: false },
  { key: 'k', held: {}, matches: false },
  { key: 'л', held: { ctrlKey: true, code: 'KeyK' }, matches: true },
  { key: 't', held: { ctrlKey: true, code: 'KeyK' }, matches: false },
])('$key with $held opens the search: $matches', ({ key, held, matches }) => {
  expect(matchShortcut(press(key, held), 'CommandOrControl+K')).toBe(matches)
})

test('a shortcut of the device replaces the default, if it can be read', () => {
  localStorage.setItem('quenzo-app-shortcuts', '{"globalSearch":"Alt+K"}')
  expect(loadShortcuts().globalSearch).toBe('Alt+K')
  // Text that cannot be parsed must lead back to the defaults instead of throwing.
  localStorage.setItem('quenzo-app-shortcuts', '{')
  expect(loadShortcuts().globalSearch).toBe('CommandOrControl+K')
  expect([formatShortcut('Alt+R', true), formatShortcut('CommandOrControl+K', false)]).toEqual([
    '⌥R',
    'Ctrl+K',
  ])
})
