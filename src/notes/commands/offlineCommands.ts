import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { focusLastEditor, focusOverlayEditor } from '../../editor/surface/caret/focusLastEditor.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import type { OfflineNote } from '../../stores/unsent/offlineNote.ts'
import { translations } from '../../texts/translations.ts'
import { whenOverlaysIdle } from '../../ui/controls/back/OverlayBackManager.ts'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import { ShowEditQuenzoModel } from '../dialogs/ShowEditQuenzoModel.tsx'
import type { NoteCommand } from './noteCommands.tsx'

/** What people do with notes that wait for a connection: the service would refuse everything else. */
export const offlineCommands = {
  edit: {
    icon: 'tabler:edit',
    label: (_note, t) => t('edit'),
    menus: ['card'],
    group: 'open',
    run: ([note]) => takeBack(note),
  },
  delete: {
    icon: 'mingcute:delete-2-line',
    label: (_note, t) => t('delete'),
    menus: ['card'],
    group: 'delete',
    run: ([note]) => discard(note),
  },
} satisfies Record<string, NoteCommand>

/** Undefined if it was uploaded meanwhile. */
const queuedNote = (note?: Pick<LegacyNote, 'id'>): OfflineNote | undefined =>
  RootStore.Get(QuenzoStore).offlineNotes.find(({ id }) => String(id) === note?.id)

/** Opens the note in the composer again. */
async function takeBack(note?: Pick<LegacyNote, 'id'>) {
  const queued = queuedNote(note)
  if (!queued) return
  RootStore.Get(QuenzoStore).takeBackOfflineNote(queued)
  // The menu would take the focus back.
  await whenOverlaysIdle()
  const composer = document.querySelector('.feed-head .composer')
  if (composer) return void focusLastEditor(true, composer)
  ShowEditQuenzoModel('2xl', 'create', undefined, true)
  focusOverlayEditor()
}

async function discard(note?: Pick<LegacyNote, 'id'>) {
  const { t } = translations
  const waiting = queuedNote(note)
  const isConfirmed = await askToConfirm({
    title: t('delete-permanently'),
    content: t('delete-offline-note-question'),
    action: t('delete'),
  })
  // Uploaded while people were asked, it would stay.
  const queued = isConfirmed && (queuedNote(note) ?? waiting)
  if (queued) RootStore.Get(QuenzoStore).discardOfflineNote(queued)
}
