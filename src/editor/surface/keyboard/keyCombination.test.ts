import { expect, test } from 'vitest'
import { keyCombination } from './keyCombination.ts'

const none = { ctrlKey: false, metaKey: false, altKey: false, shiftKey: false }
const control = { ...none, ctrlKey: true }
const command = { ...none, metaKey: true }

test.each([
  ['a letter', 'b', 'KeyB', control, 'mod+b'],
  ['a letter of another layout', 'c', 'KeyI', control, 'mod+c'],
  ['a letter in the place of a sign', 'v', 'Period', control, 'mod+v'],
  ['a letter of another script', 'и', 'KeyB', control, 'mod+b'],
  ['a sign in the place of a letter', '.', 'KeyE', control, 'mod+period'],
  ['another sign in the place of the comma', ';', 'Comma', control, 'mod+;'],
  ['a sign above a sign', ':', 'Period', { ...control, shiftKey: true }, 'mod+shift+period'],
  ['a digit that writes a sign', 'à', 'Digit0', { ...control, shiftKey: true }, 'mod+shift+0'],
  ['a digit that writes nothing', '™', 'Digit2', { ...control, altKey: true }, 'mod+alt+2'],
  ['the second Enter', 'Enter', 'NumpadEnter', control, 'mod+enter'],
  ['the Windows key', 'e', 'KeyE', command, 'foreign+e'],
])('recognises %s', (_, key, code, modifiers, keys) => {
  expect(keyCombination({ ...modifiers, key, code }, false)).toBe(keys)
})

test('on Apple systems, Command is the shortcut modifier, not Control', () => {
  expect(keyCombination({ ...command, key: 'e', code: 'KeyE' }, true)).toBe('mod+e')
  expect(keyCombination({ ...control, key: 'e', code: 'KeyE' }, true)).toBe('foreign+e')
})
