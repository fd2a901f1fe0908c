import './noteEditTimeDialog.css'
import { addMinutes } from 'date-fns'
import { type ReactNode, useState } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { formatDate } from '../../texts/dates/formatDate.ts'
import { parseLocalTime } from '../../texts/dates/parseLocalTime.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { changeLatest } from '../../transport/notes/noteMutations.ts'
import type { UpdateNote } from '../../transport/notes/optimisticNote.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { useAsyncAction } from '../../ui/controls/buttons/useAsyncAction.ts'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { changeWithMessage } from '../commands/changeNotes.ts'

/** Of a note, or the deadline of a to-do. What was not changed here stays as it is by now. */
type Times = (current: Note) => Pick<UpdateNote, 'createdAt' | 'updatedAt' | 'metadata'>

export function NoteEditTimeDialog({ deadlineMode, note }: { deadlineMode: boolean; note: LegacyNote }) {
  const { t } = useTranslation()
  return (
    <section className="note-time-dialog">
      <h2>{t(deadlineMode ? 'set-deadline' : 'edit-time')}</h2>
      {deadlineMode ? <DeadlineForm note={note} /> : <TimeForm note={note} />}
    </section>
  )
}

function TimeForm({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const firstCreated = normalizeNoteTimestamp(note.createdAt)
  const firstUpdated = normalizeNoteTimestamp(note.updatedAt)
  const [created, setCreated] = useState(() => toFieldTime(firstCreated))
  const [updated, setUpdated] = useState(() => toFieldTime(firstUpdated))
  const times: Times = (current) => ({
    createdAt: created === toFieldTime(firstCreated) ? current.createdAt : fromFieldTime(created),
    updatedAt: updated === toFieldTime(firstUpdated) ? current.updatedAt : fromFieldTime(updated),
  })
  return (
    <SaveForm note={note} times={fromFieldTime(created) && fromFieldTime(updated) ? times : undefined}>
      <TimeField label={t('created-at')} value={created} onChange={setCreated} />
      <TimeField label={t('updated-at')} value={updated} onChange={setUpdated} />
    </SaveForm>
  )
}

const choices = [
  ['1-day', (now: Date) => addMinutes(now, 1440)],
  ['1-week', (now: Date) => addMinutes(now, 10_080)],
  ['1-month', sameDayNextMonth],
] as const

function DeadlineForm({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const first = normalizeNoteTimestamp(note.metadata.expireAt)
  const [deadline, setDeadline] = useState(() => toFieldTime(first))
  const expireAt = deadline === toFieldTime(first) ? first : fromFieldTime(deadline)
  return (
    <SaveForm note={note} times={({ metadata }) => ({ metadata: { ...metadata, expireAt } })}>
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

/** Returns an ISO string, or null for a missing or invalid time. */
export function normalizeNoteTimestamp(value: unknown): string | null {
  if (!value) return null
  const time = value instanceof Date ? value : new Date(String(value))
  return Number.isNaN(time.getTime()) ? null : time.toISOString()
}

interface TimeFieldProps {
  label: string
  /** In the format of `toFieldTime`. */
  value: string
  onChange: (value: string) => void
}

const TimeField = ({ label, value, onChange }: TimeFieldProps) => (
  <TextField
    label={label}
    type="datetime-local"
    step={1}
    // Without it, browsers take the digits typed after the year for a part of it.
    max="9999-12-31T23:59:59"
    value={value}
    onChange={({ target }) => onChange(target.value)}
  />
)

const changeTimes = (note: LegacyNote, times: Times) =>
  changeWithMessage(
    [note],
    ({ id }, save) => save(changeLatest, { id, change: times }),
    'update-successfully',
  )

interface SaveFormProps {
  children: ReactNode
  note: LegacyNote
  /** Undefined while a required field is empty. */
  times?: Times
}

/** Saves the times and closes the dialog on success. */
function SaveForm({ children, note, times }: SaveFormProps) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const [isSaving, save] = useAsyncAction(async () => {
    const saved = times && (await changeTimes(note, times))
    if (saved?.length) closeDialog()
  })
  return (
    <form
      className="note-time-form"
      // A later time than the field suggests can be saved too.
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        void save()
      }}
    >
      {children}
      <Button type="submit" variant="primary" isLoading={isSaving} disabled={!times}>
        {t('save')}
      </Button>
    </form>
  )
}

/** Formats a time for a `datetime-local` input: local, to the second. */
export const toFieldTime = (time: Date | string | null) =>
  time ? formatDate(new Date(time), 'YYYY-MM-DDTHH:mm:ss') : ''

/** Parses the value of an input, which has no milliseconds: an unchanged time must not go through it. */
const fromFieldTime = (field: string) => (field ? normalizeNoteTimestamp(parseLocalTime(field)) : null)

/** One month later. 31 January becomes a day in March. */
export function sameDayNextMonth(now: Date): Date {
  const then = new Date(now)
  then.setMonth(now.getMonth() + 1)
  return then
}
