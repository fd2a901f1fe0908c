import { event } from '../../transport/event.ts'
import type { EditorStore } from './EditorStore.ts'

const editors: EditorStore[] = []

/**
 * Counts an editor among those on the page, until the returned function is called. What other parts of the page want in
 * "the text" goes into the last one: it lies above the others, whose drafts must not change behind it.
 */
export function addOpenEditor(editor: EditorStore) {
  editors.push(editor)
  return () => {
    editors.splice(editors.indexOf(editor), 1)
  }
}

event.on('editor:insert', (markdown) => editors.at(-1)?.insertMarkdown(markdown))
event.on('editor:replace', (markdown = '') => editors.at(-1)?.editorAdapter?.setValue(markdown))
