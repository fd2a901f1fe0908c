import { expect, test } from 'vitest'
import { keepIndents } from './keepIndents.ts'

test.each(['see `foo\n  bar`', 'for $a +\n  b$', '<img\n  src="a.png" />', '[a](\n  https://example.org)'])(
  'what goes over several lines is no indented text: %j',
  (text) => expect(keepIndents(text)).toBe(text),
)
