import type { ReactNode } from 'react'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import type { FrameShape } from './frameShape.ts'

interface FrameHeaderProps {
  shape: FrameShape
  onFullscreenChange: (isFullscreen: boolean) => void
  /** Switches from reading to editing. */
  onEnterEdit?: () => void
  /** The actions, if there is no bottom bar for them. */
  children?: ReactNode
  topActions?: ReactNode
}

/** The buttons for the composer itself: edit, fullscreen, and those of the parent. */
export function FrameHeader({
  shape,
  onFullscreenChange,
  onEnterEdit,
  children,
  topActions,
}: FrameHeaderProps) {
  const { kind, isFull } = shape
  if (kind === 'sheet' && !onEnterEdit && !children && !topActions) return null
  return (
    <div className="composer-header" data-editor-top-toolbar>
      {children}
      <div className="composer-frame-actions">
        {onEnterEdit && (
          <IconButton icon="tabler:edit" containerSize={32} tooltip="edit" onClick={onEnterEdit} />
        )}
        {/* A sheet is expanded by its handle. */}
        {kind !== 'sheet' && (
          <FullscreenToggleButton isFullscreen={isFull} onClick={() => onFullscreenChange(!isFull)} />
        )}
        {topActions}
      </div>
    </div>
  )
}

interface FullscreenToggleButtonProps {
  isFullscreen: boolean
  onClick: () => void
}

export const FullscreenToggleButton = ({ isFullscreen, onClick }: FullscreenToggleButtonProps) => (
  <IconButton
    icon={<IconlyFlatIcon name={isFullscreen ? 'collapse-diagonal' : 'expand-diagonal'} width={18} />}
    containerSize={32}
    tooltip={isFullscreen ? 'exit-fullscreen' : 'fullscreen'}
    tooltipSide={isFullscreen ? 'bottom' : 'top'}
    // Keeps the focus in the text.
    onMouseDown={(event) => event.preventDefault()}
    onClick={onClick}
  />
)
