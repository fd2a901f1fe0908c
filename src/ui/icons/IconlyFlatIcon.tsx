import { useEffect, useState } from 'react'
import { brandIconLoaders, flatIconCache, normalizeIconSvg } from './flatIcons.ts'
import { type AnimatedIconProps, IconlyAnimatedIcon } from './IconlyAnimatedIcon.tsx'
import { iconStyle } from './iconStyle.ts'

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

type Draw = (holder: HTMLElement | null) => void

const drawings = new Map<string, Draw>()

/**
 * The ref that puts a drawing of this build into an element. Its text is read once and copied from then on: every card
 * of a list has several icons, and to read each anew took longer than the card's own text.
 */
function drawSvg(svg: string): Draw {
  const known = drawings.get(svg)
  if (known) return known
  const model = document.createRange().createContextualFragment(svg)
  const draw: Draw = (holder) => holder?.replaceChildren(model.cloneNode(true))
  drawings.set(svg, draw)
  return draw
}

/** The drawing of a flat icon: nothing while a brand mark loads, or when it can't, "info" for an unknown name. */
function useFlatIconSvg(name: string): string | undefined {
  const [, showLoaded] = useState('')
  const loadBrand = flatIconCache.has(name) ? undefined : brandIconLoaders.get(name)

  useEffect(() => {
    if (!loadBrand) return
    let isWanted = true
    loadBrand().then(
      (svg) => {
        flatIconCache.set(name, normalizeIconSvg(svg))
        if (isWanted) showLoaded(name)
      },
      () => {
        // The name beside the mark says the same.
      },
    )
    return () => {
      isWanted = false
    }
  }, [name, loadBrand])

  return loadBrand ? undefined : (flatIconCache.get(name) ?? flatIconCache.get('info'))
}
