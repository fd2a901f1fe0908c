import type { ReactNode } from 'react'
import { NoteType } from '../../contracts/notes/legacyNote.ts'
import { formatDigits } from '../../texts/dates/formatDigits.ts'
import { type Translate, useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { useEveryMinute } from '../../ui/useEveryMinute.ts'
import { changeWithMessage } from '../commands/changeNotes.ts'
import { convertNotes } from '../commands/noteEdits.ts'
import { CommentCountChip } from '../comments/CommentCountChip.tsx'
import { ShowEditTimeModel } from '../dialogs/ShowEditTimeModel.tsx'
import { passFocusOn } from '../menu/passFocusOn.ts'
import { CardMark } from './CardMark.tsx'
import type { CardNote } from './cardNote.ts'
import { todoDeadline } from './todoDeadline.ts'

interface NoteCardFooterProps {
  quenzoItem: CardNote
  isShareMode: boolean
  /** Opens or closes the comments. Without it, they are on screen anyway. */
  onCommentClick?: () => void
  commentsExpanded?: boolean
  /** Marks of its state. */
  children?: ReactNode
}

export const NoteCardFooter = ({
  quenzoItem,
  isShareMode,
  onCommentClick,
  commentsExpanded,
  children,
}: NoteCardFooterProps) => (
  <footer className="note-card-footer">
    {onCommentClick && !isShareMode && (
      <CommentCountChip
        count={quenzoItem._count.comments}
        expanded={commentsExpanded}
        onClick={onCommentClick}
      />
    )}
    {children}
    {Boolean(quenzoItem.metadata.isIndexed) && <IndexedMark />}
    <NoteTypeLabel quenzoItem={quenzoItem} isShareMode={isShareMode} />
  </footer>
)

function IndexedMark() {
  const { t } = useTranslation()
  return (
    <CardMark icon="ai-flat" size={16} label={t('note-indexed')} delay={1500} className="note-card-indexed" />
  )
}

interface NoteTypeLabelProps {
  quenzoItem: CardNote
  /** Read-only. */
  isShareMode?: boolean
}

/** The type of a note. A click converts it to the other type, or edits the deadline of a to-do. */
export function NoteTypeLabel({ quenzoItem, isShareMode = false }: NoteTypeLabelProps) {
  const { t } = useTranslation()
  const { type, isBlog, isArchived, isOffline, isOnItsWay } = quenzoItem
  const states: ReactNode = [
    isBlog && 'article',
    isArchived && 'note-archived',
    isOffline && (isOnItsWay ? 'on-its-way' : 'offline-status'),
  ]
    .flatMap((state) => (state ? ` · ${t(state)}` : []))
    .join('')
  const isTodo = type === NoteType.TODO
  const isNote = type === NoteType.NOTE
  const { expireAt } = quenzoItem.metadata
  // The time left of a to-do.
  useEveryMinute(isTodo)
  const label = isTodo ? (
    <TodoLabel expireAt={expireAt}>{states}</TodoLabel>
  ) : (
    <>
      <IconlyFlatIcon name={isNote ? 'document' : 'lightning'} width={12} className="quenzo-card-type-icon" />
      {t(isNote ? 'note' : 'quenzo')}
      {states}
    </>
  )
  if (isShareMode || isOffline) return <span className="note-type">{label}</span>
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
        if (isTodo) return ShowEditTimeModel(true, quenzoItem)
        passFocusOn(event.currentTarget)
        void convertNotes([quenzoItem], changeWithMessage)
      }}
    >
      {label}
    </button>
  )
}

function deadlineLabel(expireAt: unknown, t: Translate): string {
  const { status, time } = todoDeadline(expireAt)
  if (!time) return t('set-deadline')
  return t('label-and-value', {
    label: t(status === 'expired' ? 'expired' : 'expiry-time'),
    value: formatDigits(time, 'time'),
  })
}

const colours = {
  'no-deadline': 'text-success',
  normal: 'text-success',
  warning: 'text-warning',
  expired: 'text-danger',
}

interface TodoLabelProps {
  expireAt: unknown
  children: ReactNode
}

/** The type label of a to-do, with the time left. */
function TodoLabel({ expireAt, children }: TodoLabelProps) {
  const { t } = useTranslation()
  const { status, remaining } = todoDeadline(expireAt)
  const colour = colours[status]
  return (
    <>
      <IconlyFlatIcon name="check" width={12} className={colour} />
      {t('todo')}
      {remaining && <span className={colour}> · {t(remaining.key, { count: remaining.count })}</span>}
      {children}
    </>
  )
}

const convertLabel = (type: NoteType, t: (key: string) => string) =>
  t(type === NoteType.NOTE ? 'convert-to-quenzo' : 'convert-to-note')
