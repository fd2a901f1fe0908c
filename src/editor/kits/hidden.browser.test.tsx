import { expect, test } from 'vitest'
import { openEditor } from '../testEditor.tsx'

test.each([
  ['---\ntitle: x\n---\n\nabc\n\ndef', '{Control>}a{/Control}new', '---\ntitle: x\n---\n\nnew'],
  ['abc\n\n[a]: /x', '{Control>}a{/Control}new', 'new\n\n[a]: /x'],
  ['<!-- a -->\n\nabc\n\ndef', '{Control>}a{/Control}{Backspace}', '<!-- a -->'],
])('%s: %s replaces the visible text', async (content, keys, markdown) => {
  const editor = await openEditor(content)
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
  await editor.type('{Control>}zz{/Control}')
  expect(editor.markdown()).toBe(content)
})

test.each([
  ['---\ntitle: x\n---', '---\ntitle: x\n---\n\nnew'],
  ['abc\n\n[a]: /x', 'abcnew\n\n[a]: /x'],
])('%s: text is typed after all visible text', async (content, markdown) => {
  const editor = await openEditor(content)
  await editor.type('new')
  expect(editor.markdown()).toBe(markdown)
})

test.each([
  ['one\n\n<!-- kept -->\n\ntwo', '{Home}{Backspace}', 'onetwo\n\n<!-- kept -->'],
  ['one\n\n<!-- kept -->\n\ntwo', '{ArrowUp}{End}{Delete}', '<!-- kept -->\n\nonetwo'],
  ['one<!-- kept --> two', '{Home}{ArrowRight>3/}{Delete}', 'one<!-- kept -->two'],
  ['one<!-- kept -->two', '{Home}{ArrowRight>4/}{ArrowLeft}{Backspace}', 'on<!-- kept -->two'],
])('%s: %s keeps the comment', async (content, keys, markdown) => {
  const editor = await openEditor(content)
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})
