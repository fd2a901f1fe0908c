import { useState } from 'react'
import type { LegacyNote } from '../../../contracts/legacyNote.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { normalizeNoteTimestamp } from '../normalizeNoteTimestamp.ts'
import { fromFieldTime, toFieldTime } from './fieldTime.ts'
import { SaveForm } from './SaveForm.tsx'
import { TimeField } from './TimeField.tsx'

/** When a note was written, and when it was last changed. */
export function TimeForm({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const firstCreated = normalizeNoteTimestamp(note.createdAt)
  const firstUpdated = normalizeNoteTimestamp(note.updatedAt)
  const [created, setCreated] = useState(() => toFieldTime(firstCreated))
  const [updated, setUpdated] = useState(() => toFieldTime(firstUpdated))
  const createdAt = fromFieldTime(created, firstCreated)
  const updatedAt = fromFieldTime(updated, firstUpdated)
  return (
    <SaveForm change={createdAt && updatedAt ? { id: note.id, createdAt, updatedAt } : undefined}>
      <TimeField label={t('created-at')} value={created} onChange={setCreated} />
      <TimeField label={t('updated-at')} value={updated} onChange={setUpdated} />
    </SaveForm>
  )
}
