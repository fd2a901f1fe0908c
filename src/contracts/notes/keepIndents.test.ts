import { expect, test } from 'vitest'
import { keepIndents } from './keepIndents.ts'

test.each(['see `foo\n  bar`', 'for $a +\n  b$', '<img\n  src="a.png" />', '[a](\n  https://example.org)'])(
  'what goes over several lines is no indented text: %j',
  (text) => expect(keepIndents(text)).toBe(text),
)

test('a variable in the next line of a program ends no formula', () => {
  expect(keepIndents('$a = 5;\n\t$b = 6;')).toBe('$a = 5;\n&#x9;$b = 6;')
})
