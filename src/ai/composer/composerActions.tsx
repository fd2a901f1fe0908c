import { AiStore } from '../../stores/ai/AiStore.ts'
import type { ReferencedNote } from '../../stores/ai/buildReferenceNotesPrompt.ts'
import { RootStore } from '../../stores/RootStore.ts'

export function toggleThinking() {
  const { enableThinking } = RootStore.Get(AiStore)
  enableThinking.save(!enableThinking.value)
}

export function toggleWebSearch() {
  const store = RootStore.Get(AiStore)
  store.enableWebSearch = !store.enableWebSearch
}

/** The ids of notes that are already attached. */
export const referencedIds = () => RootStore.Get(AiStore).referencesNotes.map(({ id }) => String(id ?? 0))

export function addReference(note: ReferencedNote) {
  const store = RootStore.Get(AiStore)
  if (referencedIds().includes(String(note.id))) return
  store.referencesNotes = [...store.referencesNotes, note]
}
