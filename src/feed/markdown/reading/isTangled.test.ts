import { expect, test } from 'vitest'
import { isTangled } from './isTangled.ts'
import { noteHtml } from './noteHtml.ts'

test.each([
  '*a_ ',
  '> ',
  '1. ',
  '[a][',
  '> *a_\n',
  '|*a_\n',
  '*a_\n#b ',
  '](',
  '~~a',
  '<a ',
  '&',
  '=\n',
  'a\n=\n\n',
])('a long text of %j alone does not stop the page', { timeout: 10_000 }, (part) => {
  const text = part.repeat(100_000 / part.length)
  expect(isTangled(text) || noteHtml(text)).toBeTruthy()
})

test('long notes are read, whatever they hold', () => {
  const text = '**a** _b_ [c](d)\n'
  for (const note of [`- ${text}`, `${text}\n`, `> ${text}>\n`])
    expect(isTangled(note.repeat(3000))).toBe(false)
})
