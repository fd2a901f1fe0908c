import { useTranslation } from 'react-i18next'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { QuenzoStore } from '../../startup/stores/notes/QuenzoStore.ts'
import { RootStore } from '../../startup/stores/RootStore.ts'
import { ToastPlugin } from '../../startup/stores/Toast.ts'
import { useTrashNote } from '../../startup/transport/notes/useTrashNote.ts'
import { convertLabel } from './convertLabel.ts'
import { ConvertItemFunction, toggleNoteArchive, toggleNotePin } from './noteActions.ts'

export interface NoteCommand {
  name: string
  /** As `CardIcon` knows it. */
  icon: string
  label: string
  run: () => unknown
  /** A line parts it from those above. */
  startsGroup?: boolean
  isDangerous?: boolean
}

/** What people can do with a note, in the order of its menu. */
export function useNoteCommands(note: LegacyNote): NoteCommand[] {
  const { t } = useTranslation()
  const trash = useTrashNote()

  async function trashSelectedNote() {
    try {
      await trash.mutateAsync({ id: note.id })
      RootStore.Get(QuenzoStore).updateTicker += 1
    } catch {
      RootStore.Get(ToastPlugin).error(t('operation-failed'))
    }
  }

  const commands: NoteCommand[] = [
    {
      name: 'ConvertItem',
      icon: 'ri:exchange-2-line',
      label: convertLabel(note.type, t),
      run: ConvertItemFunction,
    },
    {
      name: 'TopItem',
      icon: 'lets-icons:pin',
      label: t(note.isTop ? 'cancel-top' : 'top'),
      run: toggleNotePin,
      startsGroup: true,
    },
    {
      name: 'ArchivedItem',
      icon: 'eva:archive-outline',
      label: t(note.isArchived || note.isRecycle ? 'recovery' : 'archive'),
      run: toggleNoteArchive,
    },
  ]
  if (note.isRecycle) return commands
  const icon = 'mingcute:delete-2-line'
  const toTrash = { name: 'TrashItem', icon, label: t('trash'), run: trashSelectedNote }
  return [...commands, { ...toTrash, startsGroup: true, isDangerous: true }]
}
