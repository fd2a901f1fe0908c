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
  if (!animate || !isAnimated(icon.name)) return stillIcon(icon)
  return (
    <IconlyAnimatedIcon
      {...icon}
      name={`actions/${icon.name}`}
      trigger={trigger}
      fallback={stillIcon({ name: icon.name, width: '100%' })}
    />
  )
}

/** No component of its own for what is there at once: a list draws several with each card. */
function stillIcon(icon: FlatIconProps) {
  const svg = flatIconCache.get(icon.name)
  return svg ? drawnIcon(icon, svg) : <LateIcon {...icon} />
}

function LateIcon(icon: FlatIconProps) {
  const svg = useFlatIconSvg(icon.name)
  return svg ? drawnIcon(icon, svg) : null
}

const drawnIcon = ({ name, sourceIcon, rotation = 0, onClick, ...look }: FlatIconProps, svg: string) => (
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
