import { IconlyAnimatedIcon } from './IconlyAnimatedIcon.tsx'
import { IconlyFlatIcon } from './IconlyFlatIcon.tsx'

/** Shown until the animations have loaded, so that the sidebar is complete from its first frame. */
const fallbackNames = new Map([
  ['quenzo', 'lightning'],
  ['notes', 'document'],
  ['ai', 'ai-flat'],
  ['analytics', 'analytics'],
  ['resources', 'folder'],
  ['marketplace', 'billing'],
  ['trash', 'trash'],
])

interface NavigationIconProps {
  /** The name of a navigation animation: "quenzo", "notes", "ai", ... */
  name: string
  active?: boolean
  className?: string
  /** Pixels. */
  size?: number
  playOnInteraction?: boolean
}

export function NavigationIcon({
  name,
  active = false,
  className = '',
  size = 20,
  playOnInteraction = true,
}: NavigationIconProps) {
  const fallback = fallbackNames.get(name)
  return (
    <IconlyAnimatedIcon
      name={name}
      sourceIcon={`navigation:${name}`}
      active={active}
      className={`iconly-navigation-icon ${className}`.trimEnd()}
      width={size}
      height={size}
      playOnInteraction={playOnInteraction}
      fallback={fallback && <IconlyFlatIcon name={fallback} width="100%" />}
    />
  )
}
