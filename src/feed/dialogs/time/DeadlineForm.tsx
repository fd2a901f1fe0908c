import { addMinutes } from 'date-fns'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../shell/controls/Button.tsx'
import { TextField } from '../../../shell/controls/TextField.tsx'
import type { LegacyNote } from '../../../startup/contracts/legacyNote.ts'
import { normalizeNoteTimestamp } from '../normalizeNoteTimestamp.ts'
import { fromFieldTime, toFieldTime } from './fieldTime.ts'
import { sameDayNextMonth } from './sameDayNextMonth.ts'
import { useSaveAndClose } from './useSaveAndClose.ts'

const choices = [
  ['1-day', (now: Date) => addMinutes(now, 1440)],
  ['1-week', (now: Date) => addMinutes(now, 10_080)],
  ['1-month', sameDayNextMonth],
] as const

/** By when a to-do is to be done. */
export function DeadlineForm({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const { isSaving, save } = useSaveAndClose()
  const { id, metadata } = note
  const before = normalizeNoteTimestamp(metadata.expireAt)
  const [deadline, setDeadline] = useState(() => toFieldTime(before))

  const submit = (event: FormEvent) => {
    event.preventDefault()
    void save({ id, metadata: { ...metadata, expireAt: fromFieldTime(deadline, before) } })
  }
  return (
    <form className="note-time-form" onSubmit={submit}>
      <TextField
        label={t('expiry-time')}
        type="datetime-local"
        step={1}
        value={deadline}
        onChange={({ target }) => setDeadline(target.value)}
      />
      <fieldset>
        <legend>{t('quick-select')}:</legend>
        {choices.map(([key, timeFrom]) => (
          <Button key={key} size="sm" onClick={() => setDeadline(toFieldTime(timeFrom(new Date())))}>
            {t(key)}
          </Button>
        ))}
        <Button size="sm" className="text-warning" onClick={() => setDeadline('')}>
          {t('cancel')}
        </Button>
      </fieldset>
      <Button type="submit" variant="primary" isLoading={isSaving}>
        {t('save')}
      </Button>
    </form>
  )
}
