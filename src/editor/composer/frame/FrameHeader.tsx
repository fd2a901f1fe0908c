import type { ReactNode } from 'react'
import { IconButton } from '../../../ui/controls/IconButton.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import type { FrameShape } from './frameShape.ts'

interface FrameHeaderProps {
  shape: FrameShape
  onFullscreenChange: (isFullscreen: boolean) => void
  /** Leads from reading to editing. */
  onEnterEdit?: () => void
  /** What the lower bar would hold, where there is none. */
  children?: ReactNode
  topActions?: ReactNode
}

/** What people do with the editor itself: edit what they read, give it the whole screen, close it. */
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
        {/* A sheet has its handle for that. */}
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
    // Whoever writes goes on writing.
    onMouseDown={(event) => event.preventDefault()}
    onClick={onClick}
  />
)
