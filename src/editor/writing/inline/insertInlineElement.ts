import { insertDate } from '@platejs/date'
import { getFootnoteDefinition, getNextFootnoteIdentifier, insertFootnote } from '@platejs/footnote'
import type { PlateEditor } from 'platejs/react'
import { keepInView } from '../../surface/keepInView.ts'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'
import { insertInlineEquation } from './insertInlineEquation.ts'
import { joinFootnotes } from './joinFootnotes.ts'

export type InlineKind = 'date' | 'action_footnote' | 'inline_equation'

/** Inserts an element into the text at the caret. */
export function insertInlineElement(editor: PlateEditor, kind: InlineKind) {
  if (kind === 'date') insertDate(editor)
  else if (kind === 'action_footnote') addFootnote(editor)
  else insertInlineEquation(editor, '')
}

/** Inserts a reference and its footnote, which takes the selected text and the caret. */
function addFootnote(editor: PlateEditor) {
  // Its number depends on all of the others.
  parseWholeNote(editor)
  const identifier = getNextFootnoteIdentifier(editor)
  // The framework's own way to the footnote needs its navigation highlight, which is off.
  insertFootnote(editor, { identifier, focusDefinition: false })
  joinFootnotes(editor, identifier)
  const [footnote, path] = getFootnoteDefinition(editor, { identifier }) ?? []
  if (!footnote || !path) return
  editor.tf.select(path, { edge: 'end' })
  // The framework scrolls to the caret only once the line has a letter.
  keepInView(() => editor.api.toDOMNode(footnote), 'center')
}
