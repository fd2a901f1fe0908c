import { IconlyFlatIcon } from '../../shell/icons/IconlyFlatIcon.tsx'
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
      <span title="Indexed">
        <IconlyFlatIcon name="ai" width={16} />
      </span>
    )}
    <NoteTypeLabel quenzoItem={quenzoItem} isShareMode={isShareMode} />
  </footer>
)
