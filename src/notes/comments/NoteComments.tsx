import { useEffect, useRef } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { CommentList } from './CommentList.tsx'
import { onCommentRequest } from './commentRequest.ts'
import { wantedField } from './noteComments.ts'
import { useCommentCount } from './useComments.ts'

interface NoteCommentsProps {
  note: LegacyNote
  /** Scrolls to the comments. */
  isWanted?: boolean
}

/** The comments below a whole note. */
export function NoteComments({ note, isWanted = false }: NoteCommentsProps) {
  const { t } = useTranslation()
  // Readers of a post comment on the blog.
  const title = t(note.showOnProfile ? 'own-comments' : 'comments')
  const count = useCommentCount(note.id) ?? note._count.comments
  const section = useRef<HTMLElement>(null)
  useEffect(() => {
    if (!isWanted) return
    const frame = requestAnimationFrame(() => showSection(section.current))
    return () => cancelAnimationFrame(frame)
  }, [isWanted])
  useEffect(() => onCommentRequest((id) => id === note.id && wantedField.set(note.id)), [note.id])
  return (
    <section ref={section} className="note-comments" aria-label={title}>
      <h2>
        <Icon icon="akar-icons:comment" width={18} />
        {title} {count}
      </h2>
      <CommentList quenzoItem={note} />
    </section>
  )
}

/** The field may have the focus by then, and would be scrolled out of view again. */
function showSection(section: HTMLElement | null) {
  if (section?.contains(document.activeElement)) return
  section?.scrollIntoView({ behavior: 'smooth', block: 'start' })
}
