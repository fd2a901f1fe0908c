import { expect, test } from 'vitest'
import { translations } from '../../texts/translations.ts'
import { showHiddenCharacters } from './showHiddenCharacters.ts'

translations.add('en', { 'hidden-line-breaks': '[{{count}} line breaks]' })

test.each([
  ['a mark of direction', 'rm a.txt\u202e', 'rm a.txt[U+202E]'],
  ['two blank lines', 'one\n\n\n\ttwo', 'one\n\n\n\ttwo'],
  ['many blank lines', `ls${'\n'.repeat(300)}rm a.txt`, 'ls[300 line breaks]rm a.txt'],
  [
    'lines that only look blank',
    `ls${' \r\n\t\u200b'.repeat(300)}rm a.txt`,
    'ls [U+000D][300 line breaks]\t[U+200B]rm a.txt',
  ],
])('%s hides nothing of a command from the people who allow it', (_, text, shown) => {
  expect(showHiddenCharacters(text)).toBe(shown)
})
