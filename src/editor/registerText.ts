/*
 * Registers, under the element of an editor, functions that place its caret and read the whole
 * note.
 */
import type { SlateEditor } from 'platejs'
import { readWholeNote } from './opening/unreadTexts.ts'
import { visibleText } from './opening/visibleText.ts'
import { textsOnPage } from './textsOnPage.ts'

/** Lets the page find an editor by its element. */
export function registerText(editor: SlateEditor, surface: Element) {
  textsOnPage.set(surface, {
    select(block) {
      const element = block && editor.api.toSlateNode(block)
      const path = element && editor.api.findPath(element)
      // The start of the block if it has a path in the document, or else the focus of the visible
      // text, or else the end of the note.
      const place = path ? editor.api.start(path) : (visibleText(editor)?.focus ?? editor.api.end([]))
      if (!place) return undefined
      editor.tf.select(place)
      return editor.api.toDOMRange({ anchor: place, focus: place })
    },
    readAll: () => readWholeNote(editor),
  })
}
