import { expect, test } from 'vitest'
import { createNoteEditor } from '../../createNoteEditor.ts'
import { corpus } from '../../markdown/roundTrip/corpus.ts'
import { unparsedTexts } from '../../surface/longNotes/UnparsedText.ts'
import { storedNote } from '../../testNote.ts'
import { draftMarkdown } from './editorMarkdown.ts'

const filler = (word: string) => Array.from({ length: 40 }, () => `${word} `.repeat(20).trim()).join('\n\n')

test.each(corpus)('the draft of a long note has %s before it is parsed', (_, written) => {
  const editor = createNoteEditor([filler('a'), written, filler('b'), written, filler('c')].join('\n\n'))
  editor.tf.insertText('new', { at: editor.api.end([]) })
  const draft = draftMarkdown(editor, '')
  expect(draft).toContain('new')
  if (unparsedTexts.get(editor)) expect(storedNote(createNoteEditor(draft))).toBe(storedNote(editor))
})
