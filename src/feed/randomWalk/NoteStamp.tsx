import type { Note } from '../../contracts/notes/note.ts'
import { formatDate } from '../../texts/dates/formatDate.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

/** A note's kind and the day on which it was written. */
export function NoteStamp({ note: { type, createdAt } }: { note: Note }) {
  const { t } = useTranslation()
  const created = new Date(createdAt)
  return (
    <p className="walk-stamp">
      <span>{t(type === 'NOTE' ? 'note' : 'quenzo')}</span>
      <time dateTime={formatDate(created, 'YYYY-MM-DD')}>{formatDate(created, 'YYYY · MM · DD')}</time>
    </p>
  )
}
