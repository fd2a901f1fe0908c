import mermaid from 'mermaid'
import type { Theme } from '../../ui/controls/theme/themeChoice.ts'
import { Recent } from '../Recent.ts'

export interface Diagram {
  src: string
  width: number
  height: number
}

/** What the diagrams call the colours of the page. */
function pageColours() {
  const style = getComputedStyle(document.documentElement)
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

/** About as wide as a note is. On a phone a wide diagram would shrink until nobody can read it. */
const availableWidth = () => Math.min(window.innerWidth - 64, 640)

/** With the width and the colours in which each was drawn. */
const diagrams = new Recent<{ diagram: Diagram; look: string }>(50)
const keyOf = (source: string, theme: Theme) => `${theme} ${source}`

export const drawnDiagram = (source: string, theme: Theme) => diagrams.get(keyOf(source, theme))?.diagram

/** Draws what a text describes, in the colours that are on screen. Fails with what is wrong in the text. */
export async function drawDiagram(source: string, theme: Theme): Promise<Diagram> {
  const options = {
    availableWidth: availableWidth(),
    config: { theme: 'base', themeVariables: { ...pageColours(), darkMode: theme === 'dark' } },
  } as const
  const look = JSON.stringify(options)
  // Its card comes back whenever people scroll to it, and to draw takes many frames.
  const known = diagrams.get(keyOf(source, theme))
  if (known?.look === look) return known.diagram

  const { svg, width, height } = await mermaid.render('diagram', source, options)
  const diagram = { src: `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`, width, height }
  diagrams.set(keyOf(source, theme), { diagram, look })
  return diagram
}
