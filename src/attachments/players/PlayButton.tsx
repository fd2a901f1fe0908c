import type { MouseEvent, ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

interface PlayButtonProps {
  isPlaying: boolean
  onToggle: () => void
  /** Added to the label, to tell several players apart. */
  name?: string
  /** Replaces the default icon. */
  children?: ReactNode
}

export function PlayButton({ isPlaying, onToggle, name, children }: PlayButtonProps) {
  const { t } = useTranslation()
  const onClick = (event: MouseEvent) => {
    event.stopPropagation()
    onToggle()
  }
  const label = t(isPlaying ? 'pause' : 'play')
  return (
    <button
      type="button"
      className="play-button"
      aria-label={name ? `${label} · ${name}` : label}
      onClick={onClick}
    >
      {children ?? <PlayIcon isPlaying={isPlaying} />}
    </button>
  )
}

export const PlayIcon = ({ isPlaying, size = 16 }: { isPlaying: boolean; size?: number }) => (
  <IconlyFlatIcon name={isPlaying ? 'pause' : 'play'} width={size} className="play-icon" />
)
