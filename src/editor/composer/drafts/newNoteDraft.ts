import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'

/** The text of the next note, which the device keeps until it is sent. */
export const newNoteDraft = {
  read(): string {
    const { createContentStorage, noteContent } = RootStore.Get(QuenzoStore)
    return createContentStorage.value.content || noteContent
  },

  keep(content: string) {
    const notes = RootStore.Get(QuenzoStore)
    notes.noteContent = content
    notes.createContentStorage.save({ content })
  },
}
