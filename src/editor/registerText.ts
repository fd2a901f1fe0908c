import type { SlateEditor } from 'platejs'
import { readWholeNote } from './opening/unreadTexts.ts'
import { textsOnPage } from './textsOnPage.ts'

/** Lets the page find an editor by its element. */
export function registerText(editor: SlateEditor, surface: Element) {
  textsOnPage.set(surface, {
    select(block) {
      const element = block && editor.api.toSlateNode(block)
      const path = element && editor.api.findPath(element)
      editor.tf.select(path ? editor.api.start(path) : editor.api.end([]))
    },
    readAll: () => readWholeNote(editor),
  })
}
