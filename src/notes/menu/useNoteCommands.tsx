import type { ReactNode } from 'react'
import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { shareSelectedNote } from '../dialogs/openNoteShareDialog.tsx'
import { toggleProfilePublication } from '../dialogs/profilePublication.ts'
import { ShowEditQuenzoModel } from '../dialogs/ShowEditQuenzoModel.tsx'
import { ShowEditTimeModel } from '../dialogs/ShowEditTimeModel.tsx'
import { deleteNotePermanently } from '../dialogs/showDeleteNoteDialog.tsx'
import {
  ConvertItemFunction,
  openNoteComments,
  selectAllNotes,
  startMultiSelect,
  toggleNoteArchive,
  toggleNotePin,
} from './noteActions.ts'
import { useMoveToTrash } from './useMoveToTrash.ts'

interface NoteCommand {
  name: string
  /** A name for `CardIcon`. */
  icon: string
  label: ReactNode
  run: () => unknown
  /** Has a separator above it. */
  startsGroup?: boolean
  isDangerous?: boolean
}

/** The commands for a note, in menu order. */
export function useNoteCommands(note: LegacyNote): NoteCommand[] {
  const { t } = useTranslation()
  const moveToTrash = useMoveToTrash()

  const commands: NoteCommand[] = [
    { name: 'EditItem', icon: 'tabler:edit', label: t('edit'), run: () => ShowEditQuenzoModel('5xl') },
    ...(window.location.pathname === '/detail'
      ? []
      : [
          {
            name: 'MutiSelectItem',
            icon: 'mingcute:multiselect-line',
            label: t('multiple-select'),
            run: startMultiSelect,
          },
          { name: 'SelectAllItem', icon: 'lucide:square-check', label: t('select-all'), run: selectAllNotes },
        ]),
    {
      name: 'EditTimeItem',
      icon: 'mdi:clock-edit-outline',
      label: t('edit-time'),
      run: () => ShowEditTimeModel(),
      startsGroup: true,
    },
    {
      name: 'ConvertItem',
      icon: 'ri:exchange-2-line',
      label: <ConvertLabel type={note.type} />,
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
    ...(note.isRecycle
      ? []
      : [
          {
            name: 'ProfilePublicationItem',
            icon: note.showOnProfile ? 'solar:minus-circle-linear' : 'solar:global-linear',
            label: <PublicationLabel isPublished={note.showOnProfile} />,
            run: toggleProfilePublication,
            startsGroup: true,
          },
          { name: 'PublicItem', icon: 'ic:outline-share', label: t('share'), run: shareSelectedNote },
        ]),
    {
      name: 'CommentItem',
      icon: 'akar-icons:comment',
      label: t('comment'),
      run: openNoteComments,
      startsGroup: note.isRecycle,
    },
  ]
  const deletion = note.isRecycle
    ? { name: 'DeleteItem', label: t('delete'), run: deleteNotePermanently }
    : { name: 'TrashItem', label: t('trash-note'), run: () => moveToTrash(note.id) }
  return [...commands, { ...deletion, icon: 'mingcute:delete-2-line', startsGroup: true, isDangerous: true }]
}

function PublicationLabel({ isPublished }: { isPublished: boolean }) {
  const { t } = useTranslation()
  return (
    <span className={isPublished ? 'font-semibold text-warning' : 'font-semibold text-primary-text'}>
      {t(isPublished ? 'remove-from-profile' : 'publish-to-profile')}
    </span>
  )
}

/** Names the other type in its colour. */
function ConvertLabel({ type }: { type: NoteType }) {
  const { t } = useTranslation()
  const isNote = type === NoteType.NOTE
  return (
    <>
      {t('convert-to')}{' '}
      <span className={isNote ? 'text-primary-text' : 'text-info'}>{t(isNote ? 'quenzo' : 'note')}</span>
    </>
  )
}
