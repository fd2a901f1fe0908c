import { observer } from 'mobx-react-lite'
import { type EditDraft, noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { draftsSetAside } from '../drafts/draftsSetAside.ts'
import { ComposerNotice } from './ComposerNotice.tsx'
import { DiscardDraftButton } from './DiscardDraftButton.tsx'

interface DraftNoticeProps {
  note: { readonly id: string; readonly content: string }
  /** The draft that is edited. */
  edited: { readonly id: string; readonly isContinued: boolean; readonly hasChanges: boolean }
  /** If the text is a draft that was offered here: the text that says what sending it does. */
  offered?: 'changes-not-sent-yet' | 'draft-holds-in-same-lines' | 'draft-replaces-newer-note'
  onOpenDraft: (draft: EditDraft) => void
  onOpenNote: () => void
}

/** Says what became of unsent changes: they are older than the text of the note, replace it, or go on here. */
export const DraftNotice = observer(function DraftNotice(props: DraftNoticeProps) {
  const { note, edited, offered, onOpenDraft, onOpenNote } = props
  const { t } = useTranslation()
  const [other] = draftsSetAside(note.id, edited.id)
  // Another tab may have begun it since the note was opened here.
  const isCurrent = other?.base === note.content
  const hasFiles = noteDrafts.editAttachmentsStorage.list.some(
    ({ id, wasInText }) => id === edited.id && !wasInText,
  )
  const isContinued = edited.isContinued && (hasFiles || noteDrafts.getEditDraft(edited.id) !== undefined)
  const shown = offered ?? (isContinued ? 'changes-not-sent-yet' : undefined)
  return (
    <>
      {shown && (
        <ComposerNotice text={t(shown)} isRead={edited.hasChanges && shown === 'changes-not-sent-yet'}>
          <DiscardDraftButton id={edited.id} onDiscarded={onOpenNote} />
          {offered && (
            <Button size="sm" onClick={onOpenNote}>
              {t('back-to-note')}
            </Button>
          )}
        </ComposerNotice>
      )}
      {/* Without "Discard": people delete only words that they see. */}
      {other && (
        <ComposerNotice
          text={t(shown || isCurrent ? 'note-has-another-draft' : 'note-is-newer-than-draft')}
          isRead={shown !== undefined}
        >
          <Button size="sm" onClick={() => onOpenDraft(other)}>
            {t('open-draft')}
          </Button>
        </ComposerNotice>
      )}
    </>
  )
})
