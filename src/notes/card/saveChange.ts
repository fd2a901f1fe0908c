import type { NoteToSave } from '../../stores/notes/NoteToSave.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'

/** Saves a change of a note after those in the queue. On failure, shows a toast and returns undefined. */
export async function saveChange(change: NoteToSave) {
  try {
    return await RootStore.Get(QuenzoStore).upsertNote.enqueue(change)
  } catch {
    // While offline, the store leaves the message to its callers.
    RootStore.Get(ToastPlugin).error(translations.t('request-failed'))
    return undefined
  }
}
