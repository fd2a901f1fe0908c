import { useEffect, useRef } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { CommentList } from './CommentList.tsx'
import { onCommentRequest } from './commentRequest.ts'
import { useCommentCount } from './useComments.ts'

interface NoteCommentsProps {
  note: LegacyNote
  /** Scrolls to the comments. */
  isWanted?: boolean
}

/** The comments below a whole note. */
export function NoteComments({ note, isWanted = false }: NoteCommentsProps) {
  const { t } = useTranslation()
  const count = useCommentCount(note.id) ?? note._count.comments
  const section = useRef<HTMLElement>(null)
  useEffect(() => {
    if (!isWanted) return
    const frame = requestAnimationFrame(() => showSection(section.current))
    return () => cancelAnimationFrame(frame)
  }, [isWanted])
  useEffect(() => onCommentRequest((id) => id === note.id && showSection(section.current)), [note.id])
  return (
    <section ref={section} className="note-comments" aria-label={t('comments')}>
      <h2>
        <Icon icon="akar-icons:comment" width={18} />
        {t('comments')} {count}
      </h2>
      <CommentList quenzoItem={note} />
    </section>
  )
}

const showSection = (section: HTMLElement | null) =>
  section?.scrollIntoView({ behavior: 'smooth', block: 'start' })
