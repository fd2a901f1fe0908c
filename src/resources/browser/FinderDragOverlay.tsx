import './finderDrag.css'
import type { Ref } from 'react'
import { createPortal } from 'react-dom'
import { AttachmentThumb } from '../data/AttachmentThumb.tsx'
import type { ActiveDrag } from './dragRecords.ts'
import { FolderGlyph } from './FolderGlyph.tsx'

interface FinderDragOverlayProps {
  active: ActiveDrag | undefined
  /** The page moves this element along with the pointer. */
  ref: Ref<HTMLDivElement>
}

/** The preview of what is being dragged. */
export const FinderDragOverlay = ({ active, ref }: FinderDragOverlayProps) =>
  active &&
  createPortal(
    <div ref={ref} aria-hidden="true" className="finder-drag" data-kind={active.kind}>
      {active.kind === 'att' ? (
        <>
          <AttachmentThumb item={active.item} size={72} />
          {active.count > 1 && <span className="finder-drag-count">{active.count}</span>}
        </>
      ) : (
        <FolderGlyph size={24} />
      )}
      <bdi className="max-w-full truncate">{active.label}</bdi>
    </div>,
    document.body,
  )
