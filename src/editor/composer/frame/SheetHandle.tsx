import { MobileSheetHandle } from '../../../ui/overlays/sheet/MobileSheetHandle.tsx'
import type { FrameShape } from './frameShape.ts'

interface SheetHandleProps {
  shape: FrameShape
  onFullscreenChange: (isFullscreen: boolean) => void
  onDismiss?: () => void
}

/** Draws the editor's sheet up over the screen, and away. */
export const SheetHandle = ({ shape, onFullscreenChange, onDismiss }: SheetHandleProps) => (
  <MobileSheetHandle
    expanded={shape.isFull}
    onExpandedChange={onFullscreenChange}
    onDismiss={onDismiss}
    expandedDragBehavior={onDismiss ? 'dismiss' : 'collapse'}
    handleClickBehavior={shape.isDocument ? 'dismiss' : 'toggle'}
  />
)
