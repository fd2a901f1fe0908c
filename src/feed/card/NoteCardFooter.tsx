import { CardMark } from './CardMark.tsx'
import type { CardNote } from './cardNote.ts'
import { NoteTypeLabel } from './NoteTypeLabel.tsx'

interface NoteCardFooterProps {
  quenzoItem: CardNote
  isShareMode: boolean
}

/** What stands below a note's text. */
export const NoteCardFooter = ({ quenzoItem, isShareMode }: NoteCardFooterProps) => (
  <footer className="note-card-footer">
    {Boolean(quenzoItem.metadata.isIndexed) && (
      <CardMark icon="ai-flat" size={16} label="Indexed" delay={1500} className="note-card-indexed" />
    )}
    <NoteTypeLabel quenzoItem={quenzoItem} isShareMode={isShareMode} />
  </footer>
)
