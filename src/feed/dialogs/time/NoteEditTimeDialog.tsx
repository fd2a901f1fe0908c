import { toJS } from 'mobx'
import { useState } from 'react'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { DeadlineForm } from './DeadlineForm.tsx'
import { TimeForm } from './TimeForm.tsx'
import './time.css'

/** Changes the times of the note that was selected when it opened. */
export function NoteEditTimeDialog({ deadlineMode }: { deadlineMode: boolean }) {
  const { t } = useTranslation()
  const [note] = useState(() => toJS(RootStore.Get(QuenzoStore).curSelectedNote))
  if (!note) return null
  return (
    <section className="note-time-dialog">
      <h2>{t(deadlineMode ? 'set-deadline' : 'edit-time')}</h2>
      {deadlineMode ? <DeadlineForm note={note} /> : <TimeForm note={note} />}
    </section>
  )
}
