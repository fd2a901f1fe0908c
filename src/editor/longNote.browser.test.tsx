import { expect, test, vi } from 'vitest'
import { editorMarkdown } from './editorMarkdown.ts'
import { readWholeNote, unreadTexts } from './opening/unreadTexts.ts'
import { openEditor } from './testEditor.tsx'

/** 100 KB in 1,500 blocks. */
const blocks = Array.from({ length: 300 }, (_, index) => [
  `## Heading ${index}`,
  `Paragraph ${index} with **bold** text, a #tag/number${index} and [a link](https://example.com/${index}) in it, as they stand in notes.`,
  `- one ${index}\n- two ${index}\n  - three ${index}`,
  '```js\nconst a = 1\n```',
  `Some more text, so that the note grows long enough to be read in many parts and not at once. Number ${index}.`,
]).flat()
const note = blocks.join('\n\n')

test('opens with its start and its end, and reads the rest without changing a letter', async () => {
  const onChange = vi.fn()
  const { editor } = await openEditor(note, { onChange })
  expect(editor.children.length).toBeLessThan(200)
  expect(unreadTexts.get(editor)?.length).toBeGreaterThan(50_000)
  await expect.poll(() => unreadTexts.get(editor)?.length, { timeout: 60_000 }).toBe(0)
  expect(editorMarkdown(editor, '')).toBe(note)
  expect(onChange).not.toHaveBeenCalled()
})

test('typing, undo and redo go on while the rest is read', async () => {
  const editor = await openEditor(note)
  await editor.type(' end')
  await editor.type('{Control>}{Home}{/Control}Start ')
  const typed = `${note.replace('## H', '## Start H')} end`
  readWholeNote(editor.editor)
  expect(editor.markdown()).toBe(typed)
  await editor.type('{Control>}zz{/Control}')
  expect(editor.markdown()).toBe(note)
  await editor.type('{Control>}{Shift>}zz{/Shift}{/Control}')
  expect(editor.markdown()).toBe(typed)
})

test('what reaches over the unread middle reads it first', async () => {
  const editor = await openEditor(note)
  await editor.type('{Control>}a{/Control}')
  expect(editor.editor.children.length).toBeGreaterThan(1500)
  await editor.type('new')
  expect(editor.markdown()).toBe('new')
  await editor.type('{Control>}zz{/Control}')
  expect(editor.markdown()).toBe(note)
})

test('what the menu of the browser selects stays selected while the middle is read', async () => {
  const editor = await openEditor(note)
  document.execCommand('selectAll')
  await expect.poll(() => unreadTexts.get(editor.editor)?.length, { timeout: 60_000 }).toBe(0)
  await new Promise((resolve) => setTimeout(resolve, 200))
  await editor.type('{Backspace}')
  expect(editor.markdown()).toBe('')
})

test('a letter typed at once over a selection that reaches over the middle replaces all of it', async () => {
  const editor = await openEditor(note)
  await editor.type('{Control>}{Home}{/Control}Q{Control>}{Shift>}{End}{/Shift}{/Control}X')
  expect(editor.markdown()).toBe('## QX')
})

test('the caret and a selection reach blocks out of sight', async () => {
  const editor = await openEditor(blocks.slice(0, 200).join('\n\n'))
  await editor.type('{Control>}{Home}{End}{/Control} The end.')
  expect(editor.markdown()).toMatch(/Number 39\. The end\.$/)
  await editor.type('{Control>}{Shift>}{Home}{/Shift}{/Control}{Shift>}{ArrowRight}{/Shift}')
  // What is drawn anew takes its part of the selection along.
  await editor.type('{Control>}bb{/Control}i')
  expect(editor.markdown()).toBe('## Hi')
})

test.each([5, 200])('behind %i blocks letters follow the caret, marks and shortcuts', async (count) => {
  const start = blocks.slice(0, count).join('\n\n')
  const editor = await openEditor(start)
  readWholeNote(editor.editor)
  await editor.type('{Enter}- **bold** and `code` ac{ArrowLeft}b{End} {Control>}i{/Control}é')
  expect(editor.markdown()).toBe(`${start}\n\n- **bold** and \`code\` abc _é_`)
})

test('long code has its colours, takes keys, and shows its longest line whole', async () => {
  const lines = Array.from({ length: 400 }, (_, index) => `const number${index} = ${index}`)
  const wide = `let wide = '${'x'.repeat(400)}'`
  const code = (line: string) => `\`\`\`js\n${lines.toSpliced(120, 0, line).join('\n')}\n\`\`\``
  const { editor, container, type, markdown } = await openEditor(code(wide))
  const keywords = () => container.querySelectorAll('.hljs-keyword').length
  await expect.poll(keywords, { timeout: 10_000 }).toBe(401)

  editor.tf.select(editor.api.start([0, 120]))
  editor.api
    .toDOMNode(editor.children[0] ?? editor)
    ?.querySelector('.hljs-string')
    ?.scrollIntoView()
  await expect.poll(() => container.querySelector('pre')?.scrollWidth).toBeGreaterThan(2500)
  await type('/* ')
  expect(markdown()).toBe(code(`/* ${wide}`))
  await expect.poll(keywords, { timeout: 10_000 }).toBe(120)
})
