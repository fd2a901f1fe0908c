import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { DialogStore } from '../../../../startup/stores/DialogStore.ts'
import { Button } from '../../../controls/Button.tsx'
import { TextField } from '../../../controls/TextField.tsx'

export interface TagRenameFormProps {
  defaultValue: string
  onSave: (name: string) => Promise<unknown>
}

export function TagRenameForm({ defaultValue, onSave }: TagRenameFormProps) {
  const { t } = useTranslation()
  const [tagName, setTagName] = useState(defaultValue)
  const [isSaving, setSaving] = useState(false)

  async function save(event: FormEvent) {
    event.preventDefault()
    if (isSaving) return
    setSaving(true)
    await onSave(tagName)
    DialogStore.close()
  }

  return (
    <form className="flex flex-col gap-4" onSubmit={save}>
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
