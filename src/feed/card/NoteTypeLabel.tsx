import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconlyFlatIcon } from '../../shell/icons/IconlyFlatIcon.tsx'
import { NoteType } from '../../startup/contracts/legacyNote.ts'
import { convertLabel } from '../menu/convertLabel.ts'
import { ConvertItemFunction } from '../menu/noteActions.ts'
import { selectNote } from '../menu/noteMenu.ts'
import type { CardNote } from './cardNote.ts'
import { TodoLabel } from './TodoLabel.tsx'

interface NoteTypeLabelProps {
  quenzoItem: CardNote
  /** It can only be read. */
  isShareMode?: boolean
}

/** Says what kind of note a card shows. A click makes it one of the other kind. */
export function NoteTypeLabel({ quenzoItem, isShareMode = false }: NoteTypeLabelProps) {
  const { t } = useTranslation()
  const { type, isBlog, isArchived } = quenzoItem
  const states: ReactNode = [isBlog && 'article', isArchived && 'archived']
    .flatMap((state) => (state ? ` · ${t(state)}` : []))
    .join('')
  if (type === NoteType.TODO) return <TodoLabel expireAt={quenzoItem.metadata.expireAt}>{states}</TodoLabel>

  const isNote = type === NoteType.NOTE
  const label = (
    <>
      <IconlyFlatIcon name={isNote ? 'document' : 'lightning'} width={12} className="quenzo-card-type-icon" />
      {t(isNote ? 'note' : 'quenzo')}
      {states}
    </>
  )
  if (isShareMode) return <span className="note-type">{label}</span>
  return (
    <button
      type="button"
      className="note-type"
      title={convertLabel(type, t)}
      onClick={(event) => {
        event.stopPropagation()
        selectNote(quenzoItem)
        void ConvertItemFunction()
      }}
    >
      {label}
    </button>
  )
}
