import { useState } from 'react'
import { DialogStore } from '../../../../stores/DialogStore.ts'
import { useTranslation } from '../../../../texts/useTranslation.ts'
import { Button } from '../../../../ui/controls/Button.tsx'
import { TextField } from '../../../../ui/controls/TextField.tsx'
import { useRunning } from '../../../../ui/overlays/tipsDialog/useRunning.ts'

export interface TagRenameFormProps {
  defaultValue: string
  onSave: (name: string) => Promise<unknown>
}

export function TagRenameForm({ defaultValue, onSave }: TagRenameFormProps) {
  const { t } = useTranslation()
  const [tagName, setTagName] = useState(defaultValue)
  const [isSaving, save] = useRunning(async () => {
    await onSave(tagName)
    DialogStore.close()
  })

  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        void save()
      }}
    >
      <TextField
        aria-label={t('update-tag-name')}
        autoComplete="off"
        autoFocus
        value={tagName}
        onChange={(event) => setTagName(event.target.value)}
      />
      <Button type="submit" variant="primary" className="self-end" isLoading={isSaving}>
        {t('save')}
      </Button>
    </form>
  )
}
