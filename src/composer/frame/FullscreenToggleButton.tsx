import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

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
