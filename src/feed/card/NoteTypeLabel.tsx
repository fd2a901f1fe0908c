import type { ReactNode } from 'react'
import { NoteType } from '../../contracts/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { ShowEditTimeModel } from '../dialogs/ShowEditTimeModel.tsx'
import { convertLabel } from '../menu/convertLabel.ts'
import { ConvertItemFunction } from '../menu/noteActions.ts'
import { selectNote } from '../menu/noteMenu.ts'
import type { CardNote } from './cardNote.ts'
import { deadlineLabel } from './deadlineLabel.ts'
import { TodoLabel } from './TodoLabel.tsx'

interface NoteTypeLabelProps {
  quenzoItem: CardNote
  /** It can only be read. */
  isShareMode?: boolean
}

/** Says what kind of note a card shows. A click makes it one of the other kind, or sets the deadline of a to-do. */
export function NoteTypeLabel({ quenzoItem, isShareMode = false }: NoteTypeLabelProps) {
  const { t } = useTranslation()
  const { type, isBlog, isArchived } = quenzoItem
  const states: ReactNode = [isBlog && 'article', isArchived && 'archived']
    .flatMap((state) => (state ? ` · ${t(state)}` : []))
    .join('')
  const isTodo = type === NoteType.TODO
  const isNote = type === NoteType.NOTE
  const { expireAt } = quenzoItem.metadata
  const label = isTodo ? (
    <TodoLabel expireAt={expireAt}>{states}</TodoLabel>
  ) : (
    <>
      <IconlyFlatIcon name={isNote ? 'document' : 'lightning'} width={12} className="quenzo-card-type-icon" />
      {t(isNote ? 'note' : 'quenzo')}
      {states}
    </>
  )
  if (isShareMode) return <span className="note-type">{label}</span>
  const hint = isTodo ? deadlineLabel(expireAt, t) : convertLabel(type, t)
  return (
    <button
      type="button"
      className="note-type"
      aria-description={hint}
      data-tooltip={hint}
      data-tooltip-delay={isNote ? 1500 : undefined}
      onClick={(event) => {
        event.stopPropagation()
        selectNote(quenzoItem)
        if (isTodo) ShowEditTimeModel(true)
        else void ConvertItemFunction()
      }}
    >
      {label}
    </button>
  )
}
