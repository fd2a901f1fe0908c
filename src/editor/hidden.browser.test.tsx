import { expect, test } from 'vitest'
import { openEditor } from './testEditor.tsx'

test.each([
  ['one\n\n<!-- kept -->\n\ntwo', '{Home}{Backspace}', 'onetwo\n\n<!-- kept -->'],
  ['one\n\n<!-- kept -->\n\ntwo', '{ArrowUp}{End}{Delete}', '<!-- kept -->\n\nonetwo'],
  ['one<!-- kept --> two', '{Home}{ArrowRight>3/}{Delete}', 'one<!-- kept -->two'],
  ['one<!-- kept -->two', '{Home}{ArrowRight>4/}{ArrowLeft}{Backspace}', 'on<!-- kept -->two'],
])('%s: %s leaves the comment', async (content, keys, markdown) => {
  const editor = await openEditor(content)
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})
