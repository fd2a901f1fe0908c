import type { ReactNode } from 'react'
import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { isAiOn, userSettings } from '../../stores/user/userSettings.ts'
import type { Translate } from '../../texts/useTranslation.ts'
import { showRenameTagDialog } from '../../ui/overlays/dialogs/renameTagDialog.tsx'
import { requestComments } from '../comments/commentRequest.ts'
import { openNoteShareDialog } from '../dialogs/openNoteShareDialog.tsx'
import { toggleProfilePublication } from '../dialogs/profilePublication.ts'
import { ShowEditTimeModel } from '../dialogs/ShowEditTimeModel.tsx'
import { showDeleteNoteDialog } from '../dialogs/showDeleteNoteDialog.tsx'
import { noteMenu } from '../menu/noteMenu.ts'
import type { ChangeNotes } from './changeNotes.ts'
import { convertNotes, purgeNotes, tagNotes, toggleArchived, togglePins, trashNotes } from './noteEdits.ts'
import { beginSelection, selectAllNotes } from './selectNotes.ts'

export interface NoteCommand {
  /** A name for `CardIcon`. */
  icon: string
  label: (note: Partial<LegacyNote>, t: Translate) => ReactNode
  /** The menu of a card, and the bar for several selected notes. */
  menus: readonly ('card' | 'selection')[]
  /** The card's menu has a line between two groups. */
  group: 'open' | 'convert' | 'keep' | 'share' | 'ai' | 'delete'
  /** The notes that it is for. All, if omitted. */
  when?: (note: LegacyNote) => boolean
  /** Changes the notes by way of `change`, which tells people about it as its place does. */
  run: (notes: readonly LegacyNote[], change: ChangeNotes) => unknown
}

const isInTrash = ({ isRecycle }: LegacyNote) => isRecycle
const isKept = ({ isRecycle }: LegacyNote) => !isRecycle
const hasModel = () => {
  return isAiOn() && Boolean(userSettings.value?.mainModelId)
}
/** Cards in dialogs and answers belong to no list, and could not be found again. */
const isInList = () => Boolean(noteMenu.get().card?.closest('[data-card-field]'))

/**
 * What people do with notes, in the order of menus. A new entry appears in the menus that it names. Places with buttons of
 * their own (swipe, review, walk, editor) call the same functions of `noteEdits.ts`.
 */
export const noteCommands = {
  select: {
    icon: 'mingcute:multiselect-line',
    label: (_note, t) => t('multiple-select'),
    menus: ['card'],
    group: 'open',
    when: isInList,
    run: beginSelection,
  },
  selectAll: {
    icon: 'lucide:square-check',
    label: (_note, t) => t('select-all'),
    menus: ['card', 'selection'],
    group: 'open',
    when: isInList,
    run: selectAllNotes,
  },
  editTime: {
    icon: 'mdi:clock-edit-outline',
    label: (_note, t) => t('edit-time'),
    menus: ['card'],
    group: 'convert',
    run: ([note]) => ShowEditTimeModel(false, note),
  },
  convert: {
    icon: 'ri:exchange-2-line',
    label: ({ type }, t) => t(type === NoteType.NOTE ? 'convert-to-quenzo' : 'convert-to-note'),
    menus: ['card'],
    group: 'convert',
    run: convertNotes,
  },
  pin: {
    icon: 'lets-icons:pin',
    label: ({ isTop }, t) => t(isTop ? 'cancel-top' : 'top'),
    menus: ['card'],
    group: 'keep',
    run: togglePins,
  },
  /** Also brings notes back, from the archive and from the trash. */
  archive: {
    icon: 'eva:archive-outline',
    label: ({ isArchived, isRecycle }, t) => t(isArchived || isRecycle ? 'recovery' : 'archive'),
    menus: ['card', 'selection'],
    group: 'keep',
    run: toggleArchived,
  },
  tag: {
    icon: 'solar:tag-outline',
    label: (_note, t) => t('add-tag'),
    menus: ['selection'],
    group: 'keep',
    run: (notes, change) =>
      showRenameTagDialog({
        type: 'select',
        defaultValue: '',
        onSave: (path) => tagNotes(notes, change, path),
      }),
  },
  publish: {
    icon: 'solar:global-linear',
    label: (_note, t) => <span className="font-semibold text-primary-text">{t('publish-to-profile')}</span>,
    menus: ['card'],
    group: 'share',
    when: (note) => isKept(note) && !note.showOnProfile,
    run: ([note]) => toggleProfilePublication(note),
  },
  withdraw: {
    icon: 'solar:minus-circle-linear',
    label: (_note, t) => <span className="font-semibold text-warning">{t('remove-from-profile')}</span>,
    menus: ['card'],
    group: 'share',
    when: (note) => isKept(note) && note.showOnProfile === true,
    run: ([note]) => toggleProfilePublication(note),
  },
  share: {
    icon: 'ic:outline-share',
    label: (_note, t) => t('share'),
    menus: ['card'],
    group: 'share',
    when: isKept,
    run: ([note]) => note && openNoteShareDialog(note),
  },
  comment: {
    icon: 'akar-icons:comment',
    label: (_note, t) => t('comment-on-note'),
    menus: ['card'],
    group: 'share',
    run: ([note]) => note && requestComments(note.id),
  },
  aiTag: {
    icon: 'majesticons:tag-line',
    label: (_note, t) => t('ai-tag'),
    menus: ['card'],
    group: 'ai',
    when: hasModel,
    run: ([note]) => note && RootStore.Get(AiStore).autoTag.call(note.id, note.content),
  },
  trash: {
    icon: 'mingcute:delete-2-line',
    label: (_note, t) => t('trash-note'),
    menus: ['card'],
    group: 'delete',
    when: isKept,
    run: trashNotes,
  },
  /** For good. Asks whether the files go too. */
  purge: {
    icon: 'mingcute:delete-2-line',
    label: (_note, t) => t('delete'),
    menus: ['card'],
    group: 'delete',
    when: isInTrash,
    run: (notes, change) =>
      showDeleteNoteDialog({
        mode: 'single',
        async onConfirm(deleteAttachments) {
          const deleted = await purgeNotes(notes, change, deleteAttachments)
          // Keeps the question open for another try.
          if (deleted.length < notes.length) throw new Error('The note could not be deleted')
        },
      }),
  },
} satisfies Record<string, NoteCommand>

/** What a menu offers, for one note or several. */
export const commandsFor = (menu: NoteCommand['menus'][number], note?: LegacyNote) =>
  Object.entries<NoteCommand>(noteCommands)
    .map(([name, command]) => ({ name, ...command }))
    .filter(({ menus, when }) => menus.includes(menu) && (!note || !when || when(note)))
