import { drawSvg } from './drawSvg.ts'
import { flatIconCache } from './flatIcons.ts'
import { type AnimatedIconProps, IconlyAnimatedIcon } from './IconlyAnimatedIcon.tsx'
import { iconStyle } from './iconStyle.ts'
import { useFlatIconSvg } from './useFlatIconSvg.ts'

export interface FlatIconProps
  extends Omit<AnimatedIconProps, 'active' | 'fallback' | 'loop' | 'playOnInteraction' | 'playSignal'> {
  /** The name of a flat icon, such as "trash" or "brand-github". */
  name: string
  /** Plays the drawing's animation when its control is used. */
  animate?: boolean
}

const unmoved = new Set(['add', 'more', 'close', 'sidebar'])

/** Every drawing of the set has its animation; brand marks have none. */
const isAnimated = (name: string) =>
  flatIconCache.has(name) && !name.startsWith('brand-') && !unmoved.has(name)

export function IconlyFlatIcon({ animate = false, trigger, ...icon }: FlatIconProps) {
  if (!animate || !isAnimated(icon.name)) return <StillIcon {...icon} />
  return (
    <IconlyAnimatedIcon
      {...icon}
      name={`actions/${icon.name}`}
      trigger={trigger}
      fallback={<StillIcon name={icon.name} width="100%" />}
    />
  )
}

function StillIcon({ name, sourceIcon, rotation = 0, onClick, ...look }: FlatIconProps) {
  const svg = useFlatIconSvg(name)
  if (!svg) return null
  return (
    <span
      ref={drawSvg(svg)}
      aria-hidden="true"
      className={`iconly-flat-icon ${look.className ?? ''}`.trimEnd()}
      data-iconly-flat={name}
      data-source-icon={sourceIcon}
      style={iconStyle(look, rotation)}
      onClick={onClick}
    />
  )
}
