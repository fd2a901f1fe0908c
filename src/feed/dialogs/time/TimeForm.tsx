import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../shell/controls/Button.tsx'
import { TextField } from '../../../shell/controls/TextField.tsx'
import type { LegacyNote } from '../../../startup/contracts/legacyNote.ts'
import { normalizeNoteTimestamp } from '../normalizeNoteTimestamp.ts'
import { fromFieldTime, toFieldTime } from './fieldTime.ts'
import { useSaveAndClose } from './useSaveAndClose.ts'

/** When a note was written, and when it was last changed. */
export function TimeForm({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const { isSaving, save } = useSaveAndClose()
  const before = {
    created: normalizeNoteTimestamp(note.createdAt),
    updated: normalizeNoteTimestamp(note.updatedAt),
  }
  const [created, setCreated] = useState(() => toFieldTime(before.created))
  const [updated, setUpdated] = useState(() => toFieldTime(before.updated))

  const submit = (event: FormEvent) => {
    event.preventDefault()
    const createdAt = fromFieldTime(created, before.created)
    const updatedAt = fromFieldTime(updated, before.updated)
    if (createdAt && updatedAt) void save({ id: note.id, createdAt, updatedAt })
  }
  return (
    <form className="note-time-form" onSubmit={submit}>
      <TextField
        label={t('created-at')}
        type="datetime-local"
        step={1}
        value={created}
        onChange={({ target }) => setCreated(target.value)}
      />
      <TextField
        label={t('updated-at')}
        type="datetime-local"
        step={1}
        value={updated}
        onChange={({ target }) => setUpdated(target.value)}
      />
      <Button type="submit" variant="primary" isLoading={isSaving} disabled={!created || !updated}>
        {t('save')}
      </Button>
    </form>
  )
}
