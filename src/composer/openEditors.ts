import { event } from '../transport/event.ts'
import type { EditorStore } from './EditorStore.ts'

const openEditors: EditorStore[] = []

/** Registers a mounted editor that people can write in. Returns a cleanup function. */
export function addOpenEditor(editor: EditorStore) {
  openEditors.push(editor)
  // Otherwise the AI writing panel stays, and writes into the note that is on top now.
  event.emit('aiwrite:hidden')
  return () => {
    openEditors.splice(openEditors.indexOf(editor), 1)
    event.emit('aiwrite:hidden')
  }
}

/** The last one, which is on top of the others. The insert and replace events apply to it. */
export const topEditor = (): EditorStore | undefined => openEditors.at(-1)

/** The editor of the next note. */
export const newNoteEditor = (): EditorStore | undefined =>
  openEditors.findLast(({ mode }) => mode === 'create')

event.on('editor:insert', (markdown) => topEditor()?.insertMarkdown(markdown))
event.on('editor:focus', () => topEditor()?.editorAdapter?.returnFocus())
event.on('editor:replace', (markdown = '') => topEditor()?.editorAdapter?.setValue(markdown))
