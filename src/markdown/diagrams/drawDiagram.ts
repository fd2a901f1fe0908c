import mermaid from 'mermaid'
import type { Theme } from '../../ui/controls/theme/theme.ts'
import { LruCache } from '../LruCache.ts'

export interface Diagram {
  src: string
  width: number
  height: number
}

/** Mermaid's theme variables, from the design tokens around the diagram. */
function themeVariables(place: Element) {
  const style = getComputedStyle(place)
  const colour = (token: string) => style.getPropertyValue(`--${token}`).trim()
  return {
    background: colour('background'),
    primaryColor: colour('hover'),
    primaryTextColor: colour('foreground'),
    primaryBorderColor: colour('field'),
    secondaryColor: colour('surface'),
    tertiaryColor: colour('surface'),
    lineColor: colour('muted'),
    textColor: colour('foreground'),
    edgeLabelBackground: colour('background'),
    fontSize: '14px',
  }
}

/** Roughly the width of a note: on a phone, a wider diagram would shrink until it is unreadable. */
const availableWidth = () => Math.min(window.innerWidth - 64, 640)

/** Drawing takes many frames, and cards mount again whenever users scroll to them. */
const cache = new LruCache<{ diagram: Diagram; look: string }>(50)
const cacheKey = (source: string, palette: string) => `${palette} ${source}`

export const cachedDiagram = (source: string, palette: string) =>
  cache.get(cacheKey(source, palette))?.diagram

interface DiagramColours {
  theme: Theme
  palette: string
  /** The element whose design tokens the diagram gets. */
  place: Element
}

/** Draws a diagram in the current colours. Rejects if the source is invalid. */
export async function drawDiagram(
  source: string,
  { theme, palette, place }: DiagramColours,
): Promise<Diagram> {
  const options = {
    availableWidth: availableWidth(),
    config: { theme: 'base', themeVariables: { ...themeVariables(place), darkMode: theme === 'dark' } },
  } as const
  const look = JSON.stringify(options)
  const cached = cache.get(cacheKey(source, palette))
  if (cached?.look === look) return cached.diagram

  const { svg, width, height } = await mermaid.render('diagram', source, options)
  const diagram = { src: `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`, width, height }
  cache.set(cacheKey(source, palette), { diagram, look })
  return diagram
}
