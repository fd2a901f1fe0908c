import type { SlateEditor } from 'platejs'
import { showNow } from '../surface/showNow.ts'
import type { UnreadText } from './UnreadText.ts'

/** What each editor has not read of its note yet. */
export const unreadTexts = new WeakMap<SlateEditor, UnreadText>()

/**
 * Reads more of a note and shows it at once: a key pressed in between would find its place moved. Answers whether there
 * was more.
 */
export function readNow(editor: SlateEditor, read: (text: UnreadText) => void): boolean {
  const text = unreadTexts.get(editor)
  if (!text || text.length === 0) return false
  const known = text.length
  read(text)
  if (text.length === known) return false
  showNow(editor)
  return true
}

/** For whatever needs the whole note: selecting all of it, saving it, its outline. */
export const readWholeNote = (editor: SlateEditor) => readNow(editor, (text) => text.readAll())
