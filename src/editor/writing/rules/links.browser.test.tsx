import { expect, test } from 'vitest'
import { openEditor } from '../../testEditor.tsx'

test.each([
  ['see https://x.y/a. Then', 'see https://x.y/a. Then'],
  ['(see https://x.y/a) now', '(see [https://x.y/a](https://x.y/a)) now'],
  ['https://x.y/a,{Enter}b', 'https://x.y/a,\n\nb'],
  ['https://x.y/a{Shift>}{Enter}{/Shift}b', 'https://x.y/a  \nb'],
  ['http://localhost:3000 is up', 'http://localhost:3000 is up'],
  ['call tel:+43123 now', 'call [tel:+43123](tel:+43123) now'],
  ['参考https://x.y/a，很好', '参考[https://x.y/a](https://x.y/a)，很好'],
  ['देखें https://x.y/a। फिर', 'देखें [https://x.y/a](https://x.y/a)। फिर'],
  // Sent without a space behind it, or left with an arrow key.
  ['see https://x.y/a', 'see https://x.y/a'],
  ['see https://x.y/a.', 'see https://x.y/a.'],
  ['see  now{ArrowLeft>4/}https://x.y/a{Home}I ', 'I see https://x.y/a now'],
  ['https://x.y/ab{Backspace}', 'https://x.y/a'],
])('%s: the address becomes a link', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})

test.each([
  ['[[the **docs**](https://x.y) now', '[the **docs**](https://x.y) now'],
  ['[[1 [[b](https://x.y/Set_(music)) now', '\\[1 [b](https://x.y/Set_\\(music\\)) now'],
  ['[[ #tag{Enter} [[a](https://x.y)b', '\\[ #tag [a](https://x.y)b'],
  ['[[a](javascript:alert)', '\\[a]\\(javascript:alert)'],
])('%s: a link written in Markdown replaces nothing else', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})

test('an address stays plain after its link was undone', async () => {
  const editor = await openEditor()
  await editor.type('https://x.y {Control>}z{/Control}')
  expect(editor.markdown()).toBe('https<!--quenzo-unlinked-->://x.y')
})

test('redo restores an address that is still being typed', async () => {
  const editor = await openEditor()
  await editor.type('https://x.y{Tab}{Control>}zzyy{/Control}')
  expect(editor.markdown()).toBe('<!-- layout {"indent":1} -->\n\nhttps://x.y')
})

test.each([
  ['{ArrowLeft}{ArrowRight}, my', 'see [link](https://x.y), my'],
  ['{ArrowLeft>4/}my ', 'see my [link](https://x.y)'],
  ['{ArrowLeft>2/}X{ArrowRight>2/}, my', 'see [liXnk](https://x.y), my'],
  ['{ArrowLeft}{ArrowRight}{Backspace>2/}ght is', 'see [light](https://x.y) is'],
])('%s: words beside a link are no part of it, but corrections are', async (keys, markdown) => {
  const editor = await openEditor('see [link](https://x.y)')
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})
