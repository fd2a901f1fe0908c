import { useEffect, useState } from 'react'
import { brandIconLoaders, flatIconCache, normalizeIconSvg } from './flatIcons.ts'
import { type AnimatedIconProps, IconlyAnimatedIcon } from './IconlyAnimatedIcon.tsx'
import { iconStyle } from './iconStyle.ts'

export interface FlatIconProps
  extends Omit<AnimatedIconProps, 'active' | 'fallback' | 'loop' | 'playOnInteraction' | 'playSignal'> {
  /** The name of a flat icon, such as "trash" or "brand-github". */
  name: string
  /** Plays the icon's animation when the control around it is used. */
  animate?: boolean
}

const neverAnimated = new Set(['add', 'more', 'close', 'sidebar'])

/** Brand icons have no animation; all others do. */
const isAnimated = (name: string) =>
  flatIconCache.has(name) && !name.startsWith('brand-') && !neverAnimated.has(name)

export function IconlyFlatIcon({ animate = false, trigger, ...icon }: FlatIconProps) {
  if (!animate || !isAnimated(icon.name)) return renderStill(icon)
  return (
    <IconlyAnimatedIcon
      {...icon}
      name={`actions/${icon.name}`}
      trigger={trigger}
      fallback={renderStill({ name: icon.name, width: '100%' })}
    />
  )
}

/** A function and not a component, because each card of a list renders several icons. */
function renderStill(icon: FlatIconProps) {
  const svg = flatIconCache.get(icon.name)
  return svg ? renderSvg(icon, svg) : <LazyIcon {...icon} />
}

function LazyIcon(icon: FlatIconProps) {
  const svg = useFlatIconSvg(icon.name)
  return svg ? renderSvg(icon, svg) : null
}

const renderSvg = ({ name, sourceIcon, rotation = 0, onClick, ...look }: FlatIconProps, svg: string) => (
  <span
    ref={svgRef(svg)}
    aria-hidden="true"
    className={`iconly-flat-icon ${look.className ?? ''}`.trimEnd()}
    data-iconly-flat={name}
    data-source-icon={sourceIcon}
    style={iconStyle(look, rotation)}
    onClick={onClick}
  />
)

type SvgRef = (element: HTMLElement | null) => void

const svgRefs = new Map<string, SvgRef>()

/**
 * A ref callback that inserts an SVG of this build. Its markup is parsed once and then cloned: parsing the icons of a
 * card each time took longer than rendering its text.
 */
function svgRef(svg: string): SvgRef {
  const cached = svgRefs.get(svg)
  if (cached) return cached
  const template = document.createRange().createContextualFragment(svg)
  const ref: SvgRef = (element) => element?.replaceChildren(template.cloneNode(true))
  svgRefs.set(svg, ref)
  return ref
}

/** The markup of a flat icon: undefined until a brand icon has loaded, "info" for an unknown name. */
function useFlatIconSvg(name: string): string | undefined {
  const [, showLoaded] = useState('')
  const loadBrand = flatIconCache.has(name) ? undefined : brandIconLoaders.get(name)

  useEffect(() => {
    if (!loadBrand) return
    let isMounted = true
    loadBrand().then(
      (svg) => {
        flatIconCache.set(name, normalizeIconSvg(svg))
        if (isMounted) showLoaded(name)
      },
      () => {
        // The brand's name is shown beside it.
      },
    )
    return () => {
      isMounted = false
    }
  }, [name, loadBrand])

  return loadBrand ? undefined : (flatIconCache.get(name) ?? flatIconCache.get('info'))
}
