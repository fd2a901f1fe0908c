import { observer } from 'mobx-react-lite'
import type { EditDraft } from '../../stores/unsent/noteDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { draftsSetAside } from '../drafts/draftsSetAside.ts'
import { ComposerNotice } from './ComposerNotice.tsx'
import { DiscardDraftButton } from './DiscardDraftButton.tsx'

interface DraftNoticeProps {
  noteId: string
  /** The draft that is edited. */
  edited: { readonly id: string }
  /** Whether the text is a draft that was offered here. */
  showsDraft: boolean
  onOpenDraft: (draft: EditDraft) => void
  onOpenNote: () => void
}

/** Offers a draft that is older than the text of its note, and afterwards the way back to the note. */
export const DraftNotice = observer(function DraftNotice(props: DraftNoticeProps) {
  const { noteId, edited, showsDraft, onOpenDraft, onOpenNote } = props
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
  if (!showsDraft) return null
  return (
    <ComposerNotice text={t('draft-replaces-newer-note')}>
      <Button size="sm" onClick={onOpenNote}>
        {t('back-to-note')}
      </Button>
    </ComposerNotice>
  )
})
