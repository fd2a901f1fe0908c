import { Transformer } from 'markmap-lib/no-plugins'
import { Markmap } from 'markmap-view'
import { type MouseEvent, useEffect, useRef, useState } from 'react'
import { mediaQuery } from '../../platform/mediaQuery.ts'
import { linkAddress, mediaAddress } from '../reading/safeAddress.ts'
import { frontMatter } from '../text/frontMatter.ts'
import { MarkdownFallback } from './MarkdownFallback.tsx'
import { useCalmed } from './useCalmed.ts'

/** The map's own colours come with it, and would win over a style sheet. */
const colours = (map: string) => `.${map} {
  --markmap-a-color: var(--primary-text);
  --markmap-a-hover-color: var(--primary-text);
  --markmap-circle-open-bg: var(--background);
  --markmap-code-bg: var(--surface);
  --markmap-code-color: var(--foreground);
  --markmap-font: 400 15px/20px var(--font-sans);
  --markmap-highlight-bg: var(--highlight);
  --markmap-text-color: var(--foreground);
}`

const isPrecise = mediaQuery('(pointer: fine)')

/** A click on the map is none on the note, and leaves the application where it is. */
function click(event: MouseEvent) {
  event.stopPropagation()
  const link = event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[href]')
  if (!link) return
  event.preventDefault()
  window.open(link.href, '_blank', 'noopener')
}

/** A Markdown outline as a mind map. */
export function MarkmapWrapper({ content }: { content: string }) {
  const surface = useRef<SVGSVGElement>(null)
  const [failed, setFailed] = useState<string>()
  const hasCalmed = useCalmed()
  useEffect(() => {
    if (!hasCalmed || !surface.current) return
    const fail = (error: unknown) => {
      console.error('Markmap render error:', error)
      setFailed(content)
    }
    try {
      const root = outlineTree(content)
      // A finger on the map scrolls the page, and so does a wheel.
      const map = new Markmap(surface.current, {
        zoom: isPrecise.matches(),
        pan: false,
        scrollForPan: true,
        style: colours,
      })
      map.setData(root).then(() => map.fit(), fail)
      return () => map.destroy()
    } catch (error) {
      fail(error)
    }
  }, [hasCalmed, content])
  if (failed === content) return <MarkdownFallback source={content} />
  return (
    // biome-ignore lint/a11y: the links inside are the controls
    <div className="mind-map" onClick={click}>
      <svg ref={surface} width="800" height="600" role="img" aria-label={content} />
    </div>
  )
}

/** A link or a picture of the outline. Its parser comes without types. */
interface Token {
  content: string
  attrGet(name: string): string | null
}

const transformer = new Transformer([])
const { md } = transformer

// The map puts its nodes onto the page as they are: they may hold no HTML but that of Markdown, and no address that
// the rest of a note may not.
md.set({ html: false })

md.renderer.rules.link_open = (tokens: Token[], index: number) => {
  const href = linkAddress(tokens[index]?.attrGet('href') ?? null)
  return href ? `<a href="${md.utils.escapeHtml(href)}">` : '<a>'
}

md.renderer.rules.image = (tokens: Token[], index: number) => {
  const src = mediaAddress(tokens[index]?.attrGet('src') ?? null)
  const alt = md.utils.escapeHtml(tokens[index]?.content ?? '')
  return src ? `<img referrerpolicy="no-referrer" src="${md.utils.escapeHtml(src)}" alt="${alt}">` : alt
}

/** Five thousand items, which take the page two seconds. Only who wants to stop it writes more. */
const mostBlocks = 10_000

md.core.ruler.after('block', 'size', ({ tokens }: { tokens: { type: string; nesting: number }[] }) => {
  const blocks = tokens.filter(({ type, nesting }) => nesting >= 0 && type !== 'inline')
  if (blocks.length > mostBlocks) throw new Error('The outline is too long for a mind map')
})

/** The nodes of a mind map, from its outline in Markdown. */
const outlineTree = (outline: string) => transformer.transform(outline.replace(frontMatter, '')).root
