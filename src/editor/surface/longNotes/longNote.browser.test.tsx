import { expect, test, vi } from 'vitest'
import { sleep } from '../../../platform/sleep.ts'
import { openEditor } from '../../testEditor.tsx'
import { editorMarkdown } from '../../writing/saving/editorMarkdown.ts'
import { parseWholeNote, unparsedTexts } from './UnparsedText.ts'

/** 100 KB in 1,500 blocks. */
const blocks = Array.from({ length: 300 }, (_, index) => [
  `## Heading ${index}`,
  `Paragraph ${index} with **bold** text, a #tag/number${index} and [a link](https://example.com/${index}) in it, as they stand in notes.`,
  `- one ${index}\n- two ${index}\n  - three ${index}`,
  '```js\nconst a = 1\n```',
  `Some more text, so that the note grows long enough to be read in many parts and not at once. Number ${index}.`,
]).flat()
const note = blocks.join('\n\n')

/** Holds back the parsing of the rest. Returns a function that lets it begin. */
function holdParsing() {
  const callbacks: IdleRequestCallback[] = []
  const idle = vi
    .spyOn(window, 'requestIdleCallback')
    .mockImplementation((callback) => callbacks.push(callback))
  return () => {
    idle.mockRestore()
    for (const callback of callbacks) callback({ didTimeout: false, timeRemaining: () => 50 })
  }
}

const nextPaint = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

test('opens with its start and its end, and parses the rest without changing a character', async () => {
  const onChange = vi.fn()
  const parse = holdParsing()
  const { editor } = await openEditor(note, { onChange })
  expect(editor.children.length).toBeLessThan(200)
  expect(unparsedTexts.get(editor)?.length).toBeGreaterThan(50_000)
  parse()
  await expect.poll(() => unparsedTexts.get(editor)?.length).toBe(0)
  expect(editorMarkdown(editor, '')).toBe(note)
  // Changes are reported after a pause.
  await sleep(400)
  expect(onChange).not.toHaveBeenCalled()
})

test('typing, undo and redo work while the rest is parsed', async () => {
  const editor = await openEditor(note)
  await editor.type(' end')
  await editor.type('{Control>}{Home}{/Control}Start ')
  const typed = `${note.replace('## H', '## Start H')} end`
  parseWholeNote(editor.editor)
  expect(editor.markdown()).toBe(typed)
  await editor.type('{Control>}zz{/Control}')
  expect(editor.markdown()).toBe(note)
  await editor.type('{Control>}{Shift>}zz{/Shift}{/Control}')
  expect(editor.markdown()).toBe(typed)
})

test('a footnote that is typed at once gets no number of one in the rest', async () => {
  holdParsing()
  const middle = blocks.with(750, 'Sown[^1]\n\n[^1]: In May')
  const editor = await openEditor(middle.join('\n\n'))
  await editor.type(' Reaped[[^{Enter}')
  expect(editor.markdown()).toContain('Reaped[^2]')
})

test('text in view stays where it is while the rest is parsed', async () => {
  const parse = holdParsing()
  const { editor, container } = await openEditor(note, {}, (child) => (
    <div data-editor-scroll-region style={{ height: 500, overflowY: 'auto' }}>
      {child}
    </div>
  ))
  const nearby = editor.children[(unparsedTexts.get(editor)?.index ?? 0) + 3]
  const top = () => (nearby && editor.api.toDOMNode(nearby)?.getBoundingClientRect().top) ?? 0
  container.querySelector('[data-editor-scroll-region]')?.scrollBy(0, top() - 200)
  await nextPaint()
  const before = top()
  const shifts: number[] = []
  parse()
  while (unparsedTexts.get(editor)?.length) {
    await nextPaint()
    shifts.push(Math.abs(top() - before))
  }
  expect(Math.max(...shifts)).toBeLessThan(10)
})

test('a table of contents grows while the rest is parsed, and the note stays at its beginning', async () => {
  const parse = holdParsing()
  const fewHeadings = note.replace(/^## (?=.*[1-9]$)/gm, '')
  const { editor, container } = await openEditor(`<toc />\n\n${fewHeadings}`, {}, (child) => (
    <div data-editor-scroll-region style={{ height: 500, overflowY: 'auto' }}>
      {child}
    </div>
  ))
  parse()
  await expect.poll(() => unparsedTexts.get(editor)?.length).toBe(0)
  expect(container.querySelector('[data-editor-scroll-region]')?.scrollTop).toBe(0)
})

test('selecting across the unparsed middle parses it first', async () => {
  const editor = await openEditor(note)
  await editor.type('{Control>}a{/Control}')
  expect(editor.editor.children.length).toBeGreaterThan(1500)
  await editor.type('new')
  expect(editor.markdown()).toBe('new')
  await editor.type('{Control>}zz{/Control}')
  expect(editor.markdown()).toBe(note)
})

test('a selection from the browser menu survives parsing the middle', async () => {
  const editor = await openEditor(note)
  document.execCommand('selectAll')
  await expect.poll(() => unparsedTexts.get(editor.editor)?.length).toBe(0)
  await new Promise((resolve) => setTimeout(resolve, 200))
  await editor.type('{Backspace}')
  expect(editor.markdown()).toBe('')
})

test('a letter typed over a selection across the middle replaces all of it', async () => {
  const editor = await openEditor(note)
  await editor.type('{Control>}{Home}{/Control}Q{Control>}{Shift>}{End}{/Shift}{/Control}X')
  expect(editor.markdown()).toBe('## QX')
})

test('the caret and a selection reach blocks out of view', async () => {
  const editor = await openEditor(blocks.slice(0, 200).join('\n\n'))
  await editor.type('{Control>}{Home}{End}{/Control} The end.')
  expect(editor.markdown()).toMatch(/Number 39\. The end\.$/)
  await editor.type('{Control>}{Shift>}{Home}{/Shift}{/Control}{Shift>}{ArrowRight}{/Shift}')
  // Re-rendering text must not lose the selection in it.
  await editor.type('{Control>}bb{/Control}i')
  expect(editor.markdown()).toBe('## Hi')
})

test.each([5, 200])('after %i blocks, typing follows the caret, marks and shortcuts', async (count) => {
  const start = blocks.slice(0, count).join('\n\n')
  const editor = await openEditor(start)
  parseWholeNote(editor.editor)
  await editor.type('{Enter}- **bold** and `code` ac{ArrowLeft}b{End} {Control>}i{/Control}é')
  expect(editor.markdown()).toBe(`${start}\n\n- **bold** and \`code\` abc _é_`)
})

test('long code is highlighted and editable, and scrolls as far as its longest line', async () => {
  const lines = Array.from({ length: 400 }, (_, index) => `const number${index} = ${index}`)
  const wide = `let wide = '${'x'.repeat(400)}'`
  const code = (line: string) => `\`\`\`js\n${lines.toSpliced(120, 0, line).join('\n')}\n\`\`\``
  const { editor, container, type, markdown } = await openEditor(code(wide))
  const keywords = () => container.querySelectorAll('.hljs-keyword').length
  await expect.poll(keywords).toBe(401)

  editor.tf.select(editor.api.start([0, 120]))
  editor.api
    .toDOMNode(editor.children[0] ?? editor)
    ?.querySelector('.hljs-string')
    ?.scrollIntoView()
  await expect.poll(() => container.querySelector('pre')?.scrollWidth).toBeGreaterThan(2500)
  await type('/* ')
  expect(markdown()).toBe(code(`/* ${wide}`))
  await expect.poll(keywords).toBe(120)
})
