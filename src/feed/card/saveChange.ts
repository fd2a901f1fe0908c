import type { NoteToSave } from '../../stores/notes/NoteToSave.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/Toast.ts'
import { translations } from '../../texts/translations.ts'

/** Saves what changed of a note, after all that is being saved already. Answers nothing when it failed, and says so. */
export async function saveChange(change: NoteToSave) {
  try {
    return await RootStore.Get(QuenzoStore).upsertNote.callInTurn(change)
  } catch {
    // Without connection the store leaves the words to its callers.
    RootStore.Get(ToastPlugin).error(translations.t('request-failed'))
    return undefined
  }
}
