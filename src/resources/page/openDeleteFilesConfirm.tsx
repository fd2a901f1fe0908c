import { useState } from 'react'
import type { Attachment } from '../../contracts/files/resource.ts'
import { joinSentences } from '../../texts/joinSentences.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Checkbox } from '../../ui/controls/fields/Checkbox.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'

interface DeleteFilesConfirmProps {
  count: number
  /** At least one of the files belongs to a note. */
  hasNoteLinked: boolean
  onConfirm: (alsoDeleteNotes: boolean) => void
}

export function openDeleteFilesConfirm(
  items: readonly Pick<Attachment, 'noteId'>[],
  onConfirm: DeleteFilesConfirmProps['onConfirm'],
) {
  const count = items.length
  DialogStandaloneStore.show({
    size: 'sm',
    title: translations.t('delete') + (count > 1 ? ` (${count})` : ''),
    content: (
      <DeleteFilesConfirm
        count={count}
        hasNoteLinked={items.some(({ noteId }) => noteId !== null)}
        onConfirm={onConfirm}
      />
    ),
  })
}

function DeleteFilesConfirm({ count, hasNoteLinked, onConfirm }: DeleteFilesConfirmProps) {
  const { t } = useTranslation()
  const [alsoDeleteNotes, setAlsoDeleteNotes] = useState(false)
  const question = count === 1 ? t('delete-move-to-trash-one') : t('delete-move-to-trash-many', { count })
  return (
    <div className="flex flex-col gap-5">
      <p className="text-pretty leading-relaxed">
        {hasNoteLinked ? joinSentences(question, t('notes-still-show-files')) : question}
      </p>
      {hasNoteLinked && (
        <Checkbox
          checked={alsoDeleteNotes}
          onChange={({ currentTarget }) => setAlsoDeleteNotes(currentTarget.checked)}
        >
          {t('also-delete-linked-notes')}
        </Checkbox>
      )}
      <div className="flex flex-wrap justify-end gap-2">
        <Button onClick={() => DialogStandaloneStore.close()}>{t('cancel')}</Button>
        <Button
          variant="danger"
          onClick={() => {
            DialogStandaloneStore.close()
            onConfirm(alsoDeleteNotes)
          }}
        >
          {t('delete')}
        </Button>
      </div>
    </div>
  )
}
