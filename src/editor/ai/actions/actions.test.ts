import { createSlateEditor } from 'platejs'
import { expect, test } from 'vitest'
import { parseNote } from '../../markdown/parseNote.ts'
import { selectBlocks, selectedBlocks, selectedIds } from '../../surface/blockSelection.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { rewriteNodes } from '../answer/rewriteNodes.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'
import { commandNodes } from '../chat/commandNodes.ts'
import { rememberEdits } from '../chat/editsSinceCommand.ts'
import { showAi } from '../chat/openAi.ts'
import { buildIllustrationPrompt } from './buildIllustrationPrompt.ts'
import { acceptAi, insertAiBelow } from './settleAnswer.ts'

const note = '# One two\n\n- three\n\nfour **five** six'

interface Answered {
  /** Selected text, as the path and offset of its two ends. */
  text?: [number[], number[]]
  /** Selected blocks, by their index. */
  blocks?: number[]
  tool: 'edit' | 'generate'
  answer: string
}

/** A note with an answer that waits for its decision. */
function openAnswered({ text, blocks = [], tool, answer }: Answered) {
  const editor = openNote(note)
  const [anchor, focus] = (text ?? []).map((place) => ({
    path: place.slice(0, -1),
    offset: place.at(-1) ?? 0,
  }))
  if (anchor && focus) editor.tf.select({ anchor, focus })
  else
    selectBlocks(
      editor,
      blocks.map((index) => String(editor.children[index]?.id)),
    )
  const chatSelection = text ? editor.selection : null
  const chatNodes = commandNodes(editor, chatSelection)
  editor.setOptions(AiChatPlugin, { mode: 'chat', toolName: tool, chatNodes, chatSelection })
  rememberEdits(editor)
  const value = parseNote(answer)
  if (tool === 'edit') rewriteNodes(editor, chatNodes, chatSelection)(value, false)
  return { editor, aiEditor: createSlateEditor({ value }) }
}

const heading = [
  [0, 0, 0],
  [0, 0, 7],
] satisfies Answered['text']
const word = [
  [2, 1, 0],
  [2, 1, 4],
] satisfies Answered['text']

test.each<[Answered, string]>([
  [{ tool: 'generate', text: heading, answer: 'A title' }, note.replace('One two', 'A title')],
  [{ tool: 'generate', text: word, answer: 'x **y**' }, 'four x **y** six'],
  [{ tool: 'generate', blocks: [0, 2], answer: 'a\n\nb\n\nc' }, 'a\n\n- three\n\nb\n\nc'],
  [{ tool: 'edit', blocks: [0, 1], answer: '# One\n\n- 3' }, '# One\n\n- 3\n\nfour **five** six'],
])('accepting %o gives %j, and one undo takes it back', (answered, accepted) => {
  const { editor, aiEditor } = openAnswered(answered)
  acceptAi({ editor, aiEditor })
  expect(storedNote(editor)).toContain(accepted)
  // All of the answer, which may have more blocks than it was about.
  if (answered.blocks) expect(selectedBlocks(editor)).toHaveLength(parseNote(answered.answer).length)
  editor.undo()
  expect(storedNote(editor)).toBe(note)
})

test('after an answer of several blocks to a question about a paragraph, people write on behind it', () => {
  const editor = openNote('one\n\nt‸wo')
  showAi(editor)
  const chatNodes = commandNodes(editor, null)
  editor.setOptions(AiChatPlugin, { mode: 'chat', toolName: 'edit', chatNodes, chatSelection: null })
  rewriteNodes(editor, chatNodes, null)(parseNote('a\n\n- b\n- c'), false)
  acceptAi({ editor, aiEditor: null })
  expect(selectedIds(editor).size).toBe(0)
  editor.tf.insertText('!')
  expect(storedNote(editor)).toBe('one\n\na\n\n- b\n- c!')
})

test.each<Answered>([
  { tool: 'edit', blocks: [0], answer: '# One' },
  { tool: 'generate', blocks: [0], answer: 'One' },
  { tool: 'generate', text: word, answer: '5' },
])('accepting %o leaves people where they write meanwhile', (answered) => {
  const { editor, aiEditor } = openAnswered(answered)
  selectBlocks(editor, [])
  editor.tf.select(editor.api.end([1]))
  editor.tf.insertText(' and')
  acceptAi({ editor, aiEditor })
  editor.tf.insertText(' four')
  expect(storedNote(editor)).toContain('- three and four')
  expect(storedNote(editor)).not.toBe(note)
})

test.each([
  ['in another line', [0, 0, 0], 'four x six'],
  ['before them', [2, 0, 0], 'new four x six'],
  ['in them', [2, 1, 2], 'four **finew ve** six\n\nx'],
])('an answer about some words finds them after somebody has written %s', (_, at, accepted) => {
  const { editor, aiEditor } = openAnswered({ tool: 'generate', text: word, answer: 'x' })
  const [offset = 0, ...path] = at.toReversed()
  editor.tf.insertText('new ', { at: { path: path.toReversed(), offset } })
  editor.tf.insertNodes(parseNote('above'), { at: [0] })
  acceptAi({ editor, aiEditor })
  expect(storedNote(editor)).toContain(accepted)
})

test.each<[Answered, string]>([
  [{ tool: 'generate', text: heading, answer: 'a\n\nb' }, '# One two\n\na\n\nb\n\n- three'],
  [{ tool: 'edit', blocks: [0], answer: '# One' }, '# One two\n\n# One\n\n- three'],
  [{ tool: 'edit', blocks: [0, 2], answer: '# One\n\nfour' }, `${note}\n\n# One\n\nfour`],
  [{ tool: 'edit', text: word, answer: '5' }, `${note}\n\nfour 5 six`],
])('inserting %o below leaves what it is about', (answered, inserted) => {
  const { editor, aiEditor } = openAnswered(answered)
  insertAiBelow({ editor, aiEditor })
  expect(storedNote(editor)).toContain(inserted)
  expect(selectedIds(editor).size).toBeGreaterThan(0)
  editor.undo()
  expect(storedNote(editor)).toBe(note)
})

test('a long text and a long wish leave the request for an illustration within its limit', () => {
  const prompt = buildIllustrationPrompt('a'.repeat(9000), ` ${'b'.repeat(1500)}`)
  expect(prompt).toHaveLength(8000)
  expect(prompt).toMatch(/[^b]b{1000}\n[^b]*<\/article-content>$/)
})
