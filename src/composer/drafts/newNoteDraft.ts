import type { NoteType } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { isLeftIn } from '../../stores/unsent/isLeftIn.ts'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { typeAtEnd } from './typeAtEnd.ts'

/** The text of the next note, stored on the device until it is sent. */
export const newNoteDraft = {
  read(): string {
    const { createContentStorage, noteContent } = RootStore.Get(QuenzoStore)
    return createContentStorage.value.content || noteContent
  },

  /** Whether words or uploaded files wait to be sent. */
  isBegun(): boolean {
    const text = newNoteDraft.read()
    return text.trim() !== '' || noteDrafts.createAttachmentsStorage.list.some((file) => isLeftIn(text, file))
  },

  /** The document with its open suggestions. */
  readSuggested: () => RootStore.Get(QuenzoStore).createContentStorage.value.suggested,

  save(content: string, suggested?: string) {
    const notes = RootStore.Get(QuenzoStore)
    const type = content.trim() ? newNoteDraft.type : undefined
    notes.noteContent = content
    notes.createContentStorage.save({ content, suggested, type })
  },

  /** Saves what is typed before the editor has loaded. As plain text, it would accept all open suggestions. */
  saveTyped(content: string) {
    const suggested = newNoteDraft.readSuggested()
    const changed = suggested && typeAtEnd(suggested, newNoteDraft.read(), content)
    if (changed || !suggested) newNoteDraft.save(content, changed)
  },

  /** Words stay a note or a quenz, also if people go on writing on another list. What is begun anew belongs to the open one. */
  get type(): NoteType {
    const { createContentStorage, noteTypeDefault } = RootStore.Get(QuenzoStore)
    return createContentStorage.value.type ?? noteTypeDefault
  },

  chooseType(type: NoteType) {
    const notes = RootStore.Get(QuenzoStore)
    const { value } = notes.createContentStorage
    notes.noteTypeDefault = type
    if (value.type !== undefined) notes.createContentStorage.save({ ...value, type })
  },
}
