import { expect, test } from 'vitest'
import { selectBlocks } from '../../surface/blockSelection.ts'
import { openNote } from '../../testNote.ts'
import { getEditorAiContext } from './getEditorAiContext.ts'

test.each([
  { note: 'one ‸two‸\n\nthree', selectedText: 'two', hasSelection: true, block: 0 },
  { note: 'one‸ ‸two\n\nthree', selectedText: '', hasSelection: false, block: 0 },
  { note: 'one\n\nthr‸ee', selectedText: '', hasSelection: false, block: 1 },
  { note: 'one\n\nthree', blocks: [0, 1], selectedText: 'one\nthree', hasSelection: true, block: 0 },
  { note: 'one\n\n\u200B', blocks: [1], selectedText: '', hasSelection: false, block: 1 },
])(
  '$note with the selected blocks $blocks is about "$selectedText"',
  ({ note, blocks = [], block, ...context }) => {
    const editor = openNote(note)
    selectBlocks(
      editor,
      blocks.map((index) => String(editor.children[index]?.id)),
    )
    const found = getEditorAiContext(editor, 'en')
    expect({ ...found, selectedText: found.selectedText.replace('\u200B', '') }).toMatchObject({
      ...context,
      blockId: editor.children[block]?.id,
      preferredLocale: 'en',
    })
  },
)
