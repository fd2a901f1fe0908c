import type { ReactNode } from 'react'
import { DialogStore } from '../../../stores/DialogStore.ts'
import type { NoteToSave } from '../../../stores/notes/NoteToSave.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/Button.tsx'
import { useRunning } from '../../../ui/overlays/tipsDialog/useRunning.ts'
import { saveChange } from '../../card/saveChange.ts'

interface SaveFormProps {
  children: ReactNode
  /** What its fields say of the note. Without it there is nothing to save yet. */
  change?: NoteToSave
}

/** Saves what people changed of a note, and closes its dialog when that has worked. */
export function SaveForm({ children, change }: SaveFormProps) {
  const { t } = useTranslation()
  const [isSaving, save] = useRunning(async () => {
    if (change && (await saveChange(change))) DialogStore.close()
  })
  return (
    <form
      className="note-time-form"
      onSubmit={(event) => {
        event.preventDefault()
        void save()
      }}
    >
      {children}
      <Button type="submit" variant="primary" isLoading={isSaving} disabled={!change}>
        {t('save')}
      </Button>
    </form>
  )
}
