import { useQueries } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import type { MouseEvent } from 'react'
import { focusLastEditor } from '../../editor/surface/caret/focusLastEditor.ts'
import { isOpenElsewhere } from '../../platform/windowLock.ts'
import { type EditDraft, noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { sentNotes } from '../../stores/unsent/sentNotes.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { isNotFound } from '../../transport/isNotFound.ts'
import { noteDisplayTitle } from '../../transport/notes/noteDisplayTitle.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { discardDraft } from '../drafts/draftsSetAside.ts'
import { ComposerNotice } from './ComposerNotice.tsx'
import { DiscardDraftButton } from './DiscardDraftButton.tsx'

/** Offers unsent words to the next new note if the note that they were written for was deleted elsewhere. */
export const DeletedNoteNotice = observer(function DeletedNoteNotice() {
  const { t } = useTranslation()
  const draft = useDraftWithoutNote(noteDrafts.editContentStorage.list)
  if (!draft) return null

  const { id, content, suggested } = draft
  const insert = ({ currentTarget }: MouseEvent) => {
    const attachments = noteDrafts.editAttachmentsStorage.list.filter((file) => file.id === id)
    sentNotes.returnToComposer({ content, suggested, attachments, references: [] })
    discardDraft(id)
    focusLastEditor(true, currentTarget.closest('.composer') ?? document)
  }
  return (
    <ComposerNotice text={t('words-of-deleted-note', { title: noteDisplayTitle({ content }) })}>
      <DiscardDraftButton id={id} />
      <Button size="sm" onClick={insert}>
        {t('insert-here')}
      </Button>
    </ComposerNotice>
  )
})

const noteOf = ({ id, noteId = id }: EditDraft) => noteId

/** The first draft whose note does not exist any more. Drafts are few, so the service is asked for each note. */
function useDraftWithoutNote(drafts: EditDraft[]): EditDraft | undefined {
  const api = useApi()
  const noteIds = [...new Set(drafts.map(noteOf))]
  const answers = useQueries({
    queries: noteIds.map((id) =>
      api.note.get.queryOptions({ id }, { retry: false, refetchOnWindowFocus: 'always' }),
    ),
  })
  const deleted = noteIds.filter((_, index) => isNotFound(answers[index]?.error))
  return drafts.find((draft) => deleted.includes(noteOf(draft)) && !isOpenElsewhere(draft.window))
}
