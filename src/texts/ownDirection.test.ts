import { expect, test } from 'vitest'
import { isTurned, ownDirection } from './ownDirection.ts'

test('in an Arabic list, half of the words turn a line', () => {
  expect(isTurned('Nescafé ذهبي', 'rtl')).toBe(true)
})

test.each([
  ['Hello مرحبا', 'ltr', false],
  ['مرحبا Hello', 'rtl', false],
  ['WhatsApp: أرسل الرسالة الساعة 5.', 'rtl', true],
  ['Nescafé ذهبي', 'ltr', false],
  ['The word سلام means peace', 'ltr', false],
  ['#work مرحبا', 'rtl', true],
  ['Python שפה קלה', 'rtl', true],
  ['25', undefined, false],
])('"%s" is read from %s', (text, direction, turned) => {
  expect([ownDirection(text), isTurned(text)]).toEqual([direction, turned])
})
