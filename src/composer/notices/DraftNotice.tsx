import { observer } from 'mobx-react-lite'
import { type EditDraft, noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { draftsSetAside } from '../drafts/draftsSetAside.ts'
import { ComposerNotice } from './ComposerNotice.tsx'
import { DiscardDraftButton } from './DiscardDraftButton.tsx'

interface DraftNoticeProps {
  noteId: string
  /** The draft that is edited. */
  edited: { readonly id: string; readonly isContinued: boolean; readonly hasChanges: boolean }
  /** If the text is a draft that was offered here: the text that says what sending it does. */
  offered?: 'changes-not-sent-yet' | 'draft-holds-in-same-lines' | 'draft-replaces-newer-note'
  onOpenDraft: (draft: EditDraft) => void
  onOpenNote: () => void
}

/** Says what became of unsent changes: they are older than the text of the note, replace it, or go on here. */
export const DraftNotice = observer(function DraftNotice(props: DraftNoticeProps) {
  const { noteId, edited, offered, onOpenDraft, onOpenNote } = props
  const { t } = useTranslation()
  const [draft] = draftsSetAside(noteId, edited.id)
  if (draft) {
    return (
      <ComposerNotice text={t('note-is-newer-than-draft')}>
        <DiscardDraftButton id={draft.id} />
        <Button size="sm" onClick={() => onOpenDraft(draft)}>
          {t('open-draft')}
        </Button>
      </ComposerNotice>
    )
  }
  if (offered) {
    return (
      <ComposerNotice text={t(offered)} isRead={edited.hasChanges && offered === 'changes-not-sent-yet'}>
        <Button size="sm" onClick={onOpenNote}>
          {t('back-to-note')}
        </Button>
      </ComposerNotice>
    )
  }
  const hasFiles = noteDrafts.editAttachmentsStorage.list.some(
    ({ id, wasInText }) => id === edited.id && !wasInText,
  )
  if (!edited.isContinued || !(hasFiles || noteDrafts.getEditDraft(edited.id))) return null
  return (
    <ComposerNotice text={t('changes-not-sent-yet')} isRead={edited.hasChanges}>
      <DiscardDraftButton id={edited.id} onDiscarded={onOpenNote} />
    </ComposerNotice>
  )
})
