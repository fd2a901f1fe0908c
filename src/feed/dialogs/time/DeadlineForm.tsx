import { addMinutes } from 'date-fns'
import { useState } from 'react'
import type { LegacyNote } from '../../../contracts/legacyNote.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/Button.tsx'
import { normalizeNoteTimestamp } from '../normalizeNoteTimestamp.ts'
import { fromFieldTime, toFieldTime } from './fieldTime.ts'
import { SaveForm } from './SaveForm.tsx'
import { sameDayNextMonth } from './sameDayNextMonth.ts'
import { TimeField } from './TimeField.tsx'

const choices = [
  ['1-day', (now: Date) => addMinutes(now, 1440)],
  ['1-week', (now: Date) => addMinutes(now, 10_080)],
  ['1-month', sameDayNextMonth],
] as const

/** By when a to-do is to be done. */
export function DeadlineForm({ note: { id, metadata } }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const first = normalizeNoteTimestamp(metadata.expireAt)
  const [deadline, setDeadline] = useState(() => toFieldTime(first))
  return (
    <SaveForm change={{ id, metadata: { ...metadata, expireAt: fromFieldTime(deadline, first) } }}>
      <TimeField label={t('expiry-time')} value={deadline} onChange={setDeadline} />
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
    </SaveForm>
  )
}
