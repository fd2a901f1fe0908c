import { expect, test, vi } from 'vitest'
import { createNoteEditor } from '../../createNoteEditor.ts'
import { corpus } from '../../markdown/roundTrip/corpus.ts'
import { unparsedTexts } from '../../surface/longNotes/UnparsedText.ts'
import { openEditor } from '../../testEditor.tsx'
import { storedNote } from '../../testNote.ts'
import { editorMarkdown } from './editorMarkdown.ts'

test.each(corpus)('normalizing %s does not change the saved note', (_, written, saved = written) => {
  const editor = createNoteEditor(written)
  editor.tf.normalize({ force: true })
  expect(storedNote(editor)).toBe(saved)
})

const filler = (word: string) => Array.from({ length: 60 }, () => `${word} `.repeat(20).trim()).join('\n\n')

test('the middle of a long note is saved unchanged, even where the editor would normalize it', () => {
  const column = '<column_group>\n\n<column width="50%">\n\na\n\n</column>\n\n</column_group>'
  const note = [filler('start'), column, '0. z\n1. y', filler('end')].join('\n\n')
  expect(editorMarkdown(createNoteEditor(note), '')).toBe(note)
})

test.each(['removeNodes', 'mergeNodes', 'splitNodes'] as const)(
  'the unparsed middle keeps its position after %s on the next block',
  (change) => {
    const editor = createNoteEditor([filler('start'), 'middle', filler('end'), 'last'].join('\n\n'))
    const index = unparsedTexts.get(editor)?.index ?? 0
    const at = change === 'splitNodes' ? { path: [index, 0], offset: 4 } : [index]
    editor.tf[change]({ at })
    const markdown = editorMarkdown(editor, '')
    expect(markdown).toMatch(/\n\nlast$/)
    if (change !== 'mergeNodes') expect(markdown).not.toMatch(/end[\s\S]*middle/)
  },
)

test.each(['```\na\n```', '| a |\n| --- |\n| b |'])(
  'the empty line after %j is only saved with text in it',
  async (note) => {
    const onChange = vi.fn()
    const { editor, type, unmount } = await openEditor(note, { onChange })
    expect(editorMarkdown(editor, '')).toBe(note)
    await type('c')
    expect(editorMarkdown(editor, '')).toBe(`${note}\n\nc`)
    await type('{Backspace}')
    await unmount()
    expect(onChange.mock.lastCall?.[0]).toBe(note)
  },
)

test('a list that starts at 0 continues with 1', async () => {
  const editor = await openEditor('0. a')
  await editor.type('b{Enter}c{Enter}d')
  expect(editor.markdown()).toBe('0. ab\n1. c\n2. d')
})

test.each([
  ['- [x] done', '- [x] new'],
  ['```js\na\nb\n```', '```js\nnew\n```'],
])('%j keeps its type when all its text is replaced', async (note, markdown) => {
  const { editor, ...page } = await openEditor(note)
  editor.tf.select([0])
  editor.tf.deleteFragment()
  editor.tf.insertText('new')
  expect(page.markdown()).toBe(markdown)
})

const htmlBlock = '<div>\na &amp; b\n</div>'

test.each([
  ['a <b>c</b>', 'x*{Enter}y*', 'a <b>c</b>x\\*\n\ny\\*', 2],
  ['a <b>c</b>', '{Enter}y', 'a <b>c</b>\n\ny', 2],
  ['a <b>c</b>', '{Backspace}>y', 'a <b>c</b>y', 2],
  [htmlBlock, 'x', `${htmlBlock}\n\nx`, 1],
  [htmlBlock, '{ArrowUp}{Home}{ArrowRight}{Delete}{Enter}', '<div>\na\n&amp; b\n</div>', 1],
  [htmlBlock, '{ArrowUp}{End}{Enter}', htmlBlock, 1],
])('HTML stays HTML, and text stays text: %j and %s', async (note, keys, markdown, sources) => {
  const { surface, ...page } = await openEditor(note)
  await page.type(keys)
  expect(page.markdown()).toBe(markdown)
  const shown = Array.from(surface.element().querySelectorAll('code'), ({ textContent }) => textContent)
  expect(shown).toEqual(Array.from({ length: sources }, () => expect.stringMatching(/^<.*>$/s)))
})

test('media render with any caption and address', async () => {
  const { surface } = await openEditor('<video src="a" caption="hello" />\n\n<file src="/100%.pdf" />')
  await expect.element(surface.getByText('hello')).toBeVisible()
  await expect.element(surface.getByRole('link', { name: '100%.pdf' })).toBeVisible()
})
