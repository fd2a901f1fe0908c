import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Time } from '../../contracts/notes/note.ts'
import { translations } from '../../texts/translations.ts'
import { event } from '../../transport/event.ts'
import { assertOwnSession } from '../../transport/session/ownSession.ts'
import { notifyCompanionActivity } from '../frame/companionActivity.ts'
import { legacyNotes } from '../legacyApi/legacyNotes.ts'
import type { LegacyNoteChange } from '../legacyApi/upsertLegacyNote.ts'
import { RootStore } from '../RootStore.ts'
import { online } from '../state/online.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import type { DraftAttachment } from './noteDrafts.ts'

type ListedMember = 'isShare' | 'metadata' | 'createdAt' | 'updatedAt'

/** Without an id a new note, else the changes to one. */
export interface NoteToSave
  extends Omit<LegacyNoteChange, 'title' | ListedMember>,
    Partial<Pick<LegacyNote, ListedMember>> {
  attachments?: DraftAttachment[]
  /** Ids of the notes that this one links to. */
  references?: string[]
  /** On by default. */
  showToast?: boolean
}

/** Saves a note. A new one that cannot be sent now is passed to `queue` instead. */
export async function saveOrQueueNote<Queued>(
  note: NoteToSave,
  queue: (note: NoteToSave) => Queued,
): Promise<LegacyNote | Queued> {
  const { id, createdAt, updatedAt, showToast = true } = note
  const { t } = translations
  const showSuccess = (text: string) => {
    if (showToast) RootStore.Get(ToastPlugin).success(text)
  }
  if (!id && !(await canSend())) {
    const queued = queue(note)
    showSuccess(t('saved-offline'))
    return queued
  }
  const times = { createdAt: toDate(createdAt), updatedAt: toDate(updatedAt) }
  const saved = await legacyNotes.upsert.mutate({ ...note, ...times })
  notifyCompanionActivity()
  event.emit('editor:clear')
  showSuccess(t(id ? 'update-successfully' : 'create-successfully'))
  return saved
}

/** False also if another user has signed in: the note would be saved in their account. */
async function canSend(): Promise<boolean> {
  if (!online.value) return false
  return assertOwnSession().then(
    () => true,
    () => false,
  )
}

const toDate = (time?: Time) => (time === undefined ? undefined : new Date(time))
