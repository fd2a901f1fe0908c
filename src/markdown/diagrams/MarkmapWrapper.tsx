import { Transformer } from 'markmap-lib/no-plugins'
import { Markmap } from 'markmap-view'
import { type MouseEvent, use, useEffect, useRef, useState } from 'react'
import { frontMatter } from '../../contracts/transfer/frontMatter.ts'
import { mediaQuery } from '../../platform/useMediaQuery.ts'
import { useScrollRest } from '../../platform/useScrollRest.ts'
import { Printed } from '../elements/Printed.ts'
import { MarkdownFallback } from '../elements/sourceFallbacks.tsx'
import { safeLinkUrl, safeMediaUrl } from '../render/safeUrl.ts'

/**
 * Passed as an option, since the library's own style element would override a style sheet. That of the next map on the page would
 * override a single class.
 */
const mapStyle = (id: string) => `.markmap.${id} {
  --markmap-a-color: var(--primary-text);
  --markmap-a-hover-color: var(--primary-text);
  --markmap-circle-open-bg: var(--background);
  --markmap-code-bg: var(--surface);
  --markmap-code-color: var(--foreground);
  --markmap-font: 400 15px/20px var(--font-sans);
  --markmap-highlight-bg: var(--highlight);
  --markmap-text-color: var(--foreground);
}`

const hasMouse = mediaQuery('(pointer: fine)')

/** Opens links in a new tab, and keeps clicks on the map from opening the note. */
function onClick(event: MouseEvent) {
  event.stopPropagation()
  const link = event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[href]')
  if (!link) return
  event.preventDefault()
  window.open(link.href, '_blank', 'noopener')
}

/** Renders a Markdown outline as a mind map. */
export function MarkmapWrapper({ content }: { content: string }) {
  const surface = useRef<SVGSVGElement>(null)
  const [failed, setFailed] = useState<string>()
  const canDraw = useScrollRest()
  const isPrinted = use(Printed)
  useEffect(() => {
    const frame = surface.current
    if (!canDraw || !frame) return
    const fail = (error: unknown) => {
      console.error('Markmap render error:', error)
      setFailed(content)
    }
    try {
      const root = parseOutline(content)
      // Touch and wheel scroll the page, not the map.
      const map = new Markmap(frame, {
        zoom: hasMouse.matches(),
        pan: false,
        scrollForPan: true,
        style: mapStyle,
        ...(isPrinted && { duration: 0 }),
      })
      // In a closed fold, it has no size yet.
      const resizing = new ResizeObserver(() => void map.fit())
      map.setData(root).then(() => {
        void map.fit()
        resizing.observe(frame)
      }, fail)
      return () => {
        resizing.disconnect()
        map.destroy()
      }
    } catch (error) {
      fail(error)
    }
  }, [canDraw, content, isPrinted])
  if (failed === content) return <MarkdownFallback source={content} />
  return (
    // biome-ignore lint/a11y: the links inside are the controls
    <div className="mind-map" onClick={onClick}>
      <svg ref={surface} data-language="mindmap" width="800" height="600" role="img" aria-label={content} />
    </div>
  )
}

/** A link or image token of markdown-it, which has no types here. */
interface Token {
  content: string
  attrGet(name: string): string | null
}

const transformer = new Transformer([])
const { md } = transformer

// The map inserts its nodes as HTML. Raw HTML is therefore disabled, and URLs follow the same rules as in the rest of
// the note.
md.set({ html: false })

md.renderer.rules.link_open = (tokens: Token[], index: number) => {
  const href = safeLinkUrl(tokens[index]?.attrGet('href') ?? null)
  return href ? `<a href="${md.utils.escapeHtml(href)}">` : '<a>'
}

md.renderer.rules.image = (tokens: Token[], index: number) => {
  const src = safeMediaUrl(tokens[index]?.attrGet('src') ?? null)
  const alt = md.utils.escapeHtml(tokens[index]?.content ?? '')
  return src ? `<img referrerpolicy="no-referrer" src="${md.utils.escapeHtml(src)}" alt="${alt}">` : alt
}

/** Five thousand items block the page for two seconds. */
const maxBlocks = 10_000

md.core.ruler.after('block', 'size', ({ tokens }: { tokens: { type: string; nesting: number }[] }) => {
  const blocks = tokens.filter(({ type, nesting }) => nesting >= 0 && type !== 'inline')
  if (blocks.length > maxBlocks) throw new Error('The outline is too long for a mind map')
})

const parseOutline = (outline: string) => transformer.transform(outline.replace(frontMatter, '')).root
