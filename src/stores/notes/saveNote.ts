import type { LegacyNote } from '../../contracts/legacyNote.ts'
import type { Time } from '../../contracts/note.ts'
import { translations } from '../../texts/translations.ts'
import { event } from '../../transport/event.ts'
import { assureOwnSession } from '../../transport/ownSession.ts'
import { notifyCompanionActivity } from '../frame/companionActivity.ts'
import { LegacyApi } from '../legacyApi/LegacyApi.ts'
import { online } from '../online.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../Toast.ts'
import type { NoteToSave } from './NoteToSave.ts'
import type { OfflineNote } from './offlineNote.ts'

/** In another user's session the note would become theirs. */
const canSend = async () => {
  if (!online.value) return false
  return assureOwnSession().then(
    () => true,
    () => false,
  )
}

/** A copy on this device may be hours old: sent back whole, it would undo what was written elsewhere since. */
async function contentOf({ id, content = null, editContent }: NoteToSave) {
  if (!id || !editContent) return content
  const stored = await LegacyApi.notes.detail.mutate({ id })
  return editContent(stored.content)
}

const toDate = (time?: Time) => (time === undefined ? undefined : new Date(time))

/** Gives a note to the service. A new one that cannot go there now is given to `keep`. */
export async function saveNote(
  note: NoteToSave,
  keep: (note: NoteToSave) => OfflineNote,
): Promise<LegacyNote | OfflineNote> {
  const { id, createdAt, updatedAt, showToast = true } = note
  const { t } = translations
  const announce = (text: string) => {
    if (showToast) RootStore.Get(ToastPlugin).success(text)
  }
  if (!id && !(await canSend())) {
    const kept = keep(note)
    announce(`${t('create-successfully')}-${t('offline-status')}`)
    return kept
  }
  const times = { createdAt: toDate(createdAt), updatedAt: toDate(updatedAt) }
  const content = await contentOf(note)
  const saved = await LegacyApi.notes.upsert.mutate({ ...note, content, ...times })
  notifyCompanionActivity()
  event.emit('editor:clear')
  announce(t(id ? 'update-successfully' : 'create-successfully'))
  return saved
}
