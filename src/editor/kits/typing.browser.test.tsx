import { expect, test } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { openEditor } from '../testEditor.tsx'

test.each([
  ['# Title', '# Title'],
  ['### Title', '### Title'],
  ['# Title{Enter}a line{Control>}{End}{/Control} goes on', '# Title\n\na line goes on'],
  ['> quoted', '> quoted'],
  ['- one{Enter}two', '- one\n- two'],
  ['1. one{Enter}two', '1. one\n2. two'],
  ['[[] open{Enter}next', '- [ ] open\n- [ ] next'],
  ['[[x] done', '- [x] done'],
  ['---after', '---\n\nafter'],
  ['**bold** plain', '**bold** plain'],
  ['*it* and _it_', '_it_ and _it_'],
  ['~~gone~~ `code` on', '~~gone~~ `code` on'],
  ['a -> b != c 1/2', 'a → b ≠ c ½'],
  ['say "hi" now', 'say “hi” now'],
  ['so $x^2$ end', 'so $x^2$ end'],
  ['[[docs](https://example.com) end', '[docs](https://example.com) end'],
  ['see https://example.com now', 'see https://example.com now'],
  ['x[[^my note] y', 'x[^my-note] y\n\n[^my-note]:'],
  [
    'one /footnote{Enter}first{ArrowUp}{Home}two /footnote{Enter}second{ArrowUp}{ArrowUp}{Home}[[^]',
    '[^3]two [^2]one [^1]\n\n[^1]: first\n\n[^2]: second\n\n[^3]:',
  ],
  ['/footnote{Enter}small print{Enter}{Enter}goes on', '[^1]\n\n[^1]: small print\n\ngoes on'],
  ['{Control>}b{/Control}bold{Control>}b{/Control} plain', '**bold** plain'],
  ['Title{Control>}{Alt>}2{/Alt}{/Control}', '## Title'],
  ['Title{Control>}{Alt>}2{/Alt}{Shift>}0{/Shift}{/Control}', 'Title'],
  ['one{Control>}{Shift>}x{/Shift}{/Control}two', 'one~~two~~'],
  ['```const a -> "b" # c', '```\nconst a -> "b" # c\n```'],
])('%s becomes %s', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})

test.each([
  ['{Enter}X', 'one #tag\n\nX two\n\nthree'],
  ['{End}X', 'one #tag twoX\n\nthree'],
  ['{ArrowDown}X', 'one #tag two\n\nthreeX'],
])('after a press on a tag, %s does the same as in words', async (keys, markdown) => {
  const editor = await openEditor('one #tag two\n\nthree')
  await page.getByText('#tag').click()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})

test('the number of a footnote leads to it, and its own number back to the sentence', async () => {
  const editor = await openEditor('one[^1] two\n\nthree\n\n[^1]: note')
  await page.getByRole('button', { name: 'Footnote 1' }).click()
  await editor.type('d')
  await page.getByRole('button', { name: 'Back to the text' }).click()
  await editor.type('!')
  expect(editor.markdown()).toBe('one[^1]! two\n\nthree\n\n[^1]: noted')
})

test('a callout holds headings', async () => {
  const editor = await openEditor()
  await editor.type('/callout{Enter}## Title')
  expect(editor.markdown()).toMatch(/^<callout .*>\n\n## Title\n\n<\/callout>$/)
})

test('undo takes back the last words of a long line, and redo brings them back', async () => {
  const editor = await openEditor()
  const start = 'The ferry leaves at seven, the gulls know it, and whoever comes at five past sits'
  await editor.type(`${start} down and waits.`)
  await editor.type('{Control>}z{/Control}')
  expect(editor.markdown()).toBe(start)
  await editor.type('{Control>}y{/Control}')
  expect(editor.markdown()).toBe(`${start} down and waits.`)
})

test('undo takes back the last of many phrases that an input method or dictation has inserted', async () => {
  const editor = await openEditor()
  const phrase = '今天下午在图书馆读完了最后一章，写下三条笔记。'
  for (let count = 0; count < 5; count++) await cdp().send('Input.insertText', { text: phrase })
  await editor.type('{Control>}z{/Control}')
  expect(editor.markdown()).toBe(phrase.repeat(4))
})
