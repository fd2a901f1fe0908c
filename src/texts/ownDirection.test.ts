import { expect, test } from 'vitest'
import { arabicWords, ownDirection } from './ownDirection.ts'

test.each([
  ['Hello مرحبا', 'ltr', 'half'],
  ['مرحبا Hello', 'rtl', undefined],
  ['WhatsApp: أرسل الرسالة الساعة 5.', 'rtl', 'most'],
  ['Nescafé ذهبي', 'ltr', 'half'],
  ['The word سلام means peace', 'ltr', undefined],
  ['#work مرحبا', 'rtl', 'most'],
  ['Python שפה קלה', 'rtl', 'most'],
  ['25', undefined, undefined],
])('"%s" is read from %s', (text, direction, words) => {
  expect([ownDirection(text), arabicWords(text)]).toEqual([direction, words])
})
