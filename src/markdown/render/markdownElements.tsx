import { type ComponentProps, type MouseEvent, type ReactNode, use } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { languageOf } from '../code/languageOf.ts'
import { MarkdownCodeBlock } from '../code/MarkdownCodeBlock.tsx'
import { LazyBlock } from '../elements/LazyBlock.tsx'
import { LinkCard } from '../elements/LinkCard.tsx'
import { MarkdownImage, NoteImage } from '../elements/MarkdownImage.tsx'
import { type Cell, MarkdownTable } from '../elements/MarkdownTable.tsx'
import { Printed } from '../elements/Printed.ts'
import { openFolds } from '../openFolds.ts'
import { renderList, renderListItem } from '../tasks/TaskList.tsx'
import { allowedProps } from './allowedElements.ts'
import type { ElementRenderer, ElementRenderers, RenderNodes } from './elementRenderer.ts'
import { renderBlocks } from './renderBlocks.tsx'
import { safeLinkUrl, safeMediaUrl } from './safeUrl.ts'

const MermaidWrapper = onDemand(async () => (await import('../diagrams/MermaidWrapper.tsx')).MermaidWrapper)
const MarkmapWrapper = onDemand(async () => (await import('../diagrams/MarkmapWrapper.tsx')).MarkmapWrapper)
const EchartsWrapper = onDemand(async () => (await import('../diagrams/EchartsWrapper.tsx')).EchartsWrapper)

/** Code block languages that are rendered as a diagram. */
const diagrams = new Map<string, (source: string) => ReactNode>([
  ['mermaid', (source) => <MermaidWrapper content={source} />],
  ['mindmap', (source) => <MarkmapWrapper content={source} />],
  ['echarts', (source) => <EchartsWrapper options={source.trim()} />],
])

const renderCode: ElementRenderer = (element, render) => {
  const code = element.querySelector(':scope > code')
  if (!code) return <pre>{render(element.childNodes, { hasTags: false })}</pre>
  const source = code.textContent ?? ''
  const draw = diagrams.get(languageOf(code.className) ?? '')
  if (draw)
    return (
      <LazyBlock source={source} isDiagram>
        {draw(source)}
      </LazyBlock>
    )
  return <MarkdownCodeBlock className={code.className} source={source} />
}

const cellsOf = (row: Element | undefined, render: RenderNodes): Cell[] =>
  Array.from(row?.children ?? [], (cell) =>
    cell instanceof HTMLElement
      ? { content: cell.hasChildNodes() && render(cell.childNodes), properties: allowedProps(cell) }
      : { content: null },
  )

/** Markdown tables always have a head of one row. HTML tables can have any structure and are rendered as they are. */
const renderTable: ElementRenderer = (element, render) => {
  const [head, body, ...others] = element.children
  if (head?.localName !== 'thead' || head.children.length > 1 || others.length > 0) {
    return (
      <div className="table-frame" dir={element.dir || undefined}>
        <table>{render(element.children)}</table>
      </div>
    )
  }
  return (
    <MarkdownTable
      direction={element.dir}
      head={cellsOf(head.children[0], render)}
      rows={Array.from(body?.children ?? [], (row) => cellsOf(row, render))}
    />
  )
}

const renderLink: ElementRenderer = (element, render) => {
  const address = element.getAttribute('href')
  if ('footnoteRef' in element.dataset || 'footnoteBackref' in element.dataset) {
    return (
      <FootnoteLink id={element.id} target={address?.slice(1) ?? ''}>
        {element.textContent}
      </FootnoteLink>
    )
  }
  const href = safeLinkUrl(address)
  if (!href) return render(element.childNodes)
  return (
    <LinkCard
      href={href}
      text={render(element.childNodes, { hasTags: false, isInLink: true })}
      isBlock={false}
    />
  )
}

const pixels = (size: string | null) => Number(size) || undefined

/** What attached and imported pictures have in the place of a caption. */
const pictureName = /\.(?:avif|bmp|gif|heic|jpe?g|png|svg|tiff?|webp)$/i

const renderImage: ElementRenderer = (element, _, { isInLink }) => {
  const src = safeMediaUrl(element.getAttribute('src'))
  if (!src) return null
  const alt = element.getAttribute('alt') ?? ''
  const width = pixels(element.getAttribute('width'))
  const image = { src, alt, width, height: pixels(element.getAttribute('height')) }
  const caption = pictureName.test(alt) ? '' : alt
  return isInLink ? <NoteImage {...image} /> : <MarkdownImage {...image} caption={caption} />
}

/** Shows the source until the typesetter has loaded. */
const renderFormula: ElementRenderer = (element, _, { typeset }) => {
  const isOnOwnLine = element.hasAttribute('display')
  // In Markdown text, a "<" that begins no tag is written as "&lt;", and a formula may contain that too.
  const source = (element.textContent ?? '').replaceAll('&lt;', '<')
  const html = typeset?.(source, isOnOwnLine)
  if (!html) return source
  return (
    <span
      role="img"
      aria-label={source.trim()}
      className="formula"
      // biome-ignore lint/security/noDangerouslySetInnerHtml: the typesetter escapes what it is given
      dangerouslySetInnerHTML={{ __html: html }}
    />
  )
}

/** Elements that standard Markdown produces. */
export const markdownElements: ElementRenderers = {
  p: (element, render) => renderBlocks(element.childNodes, render, allowedProps(element)),
  a: renderLink,
  code: (element) => <code>{element.textContent}</code>,
  pre: renderCode,
  img: renderImage,
  ul: renderList,
  ol: renderList,
  li: renderListItem,
  table: renderTable,
  formula: renderFormula,
  details: (element, render) => <Fold {...allowedProps(element)}>{render(element.childNodes)}</Fold>,
  section: (element, render) =>
    'footnotes' in element.dataset ? (
      <Footnotes>
        {Array.from(element.querySelectorAll(':scope > ol > li'), ({ id, childNodes }) => (
          <li key={id} data-footnote={id} tabIndex={-1}>
            {renderBlocks(childNodes, render)}
          </li>
        ))}
      </Footnotes>
    ) : (
      renderBlocks(element.childNodes, render)
    ),
}

/** Nobody can unfold a picture. */
const Fold = ({ open, ...rest }: ComponentProps<'details'>) => (
  <details {...rest} open={use(Printed) || open} />
)

interface FootnoteLinkProps {
  /** Ids are unique only within the note: others on the page use the same ones. */
  id: string
  target: string
  children: string
}

/** Jumps from the text to its footnote, and back. */
function FootnoteLink({ id, target, children }: FootnoteLinkProps) {
  const { t } = useTranslation()
  const jump = (event: MouseEvent) => {
    event.stopPropagation()
    const footnotes = event.currentTarget
      .closest('.markdown-body')
      ?.querySelectorAll<HTMLElement>('[data-footnote]')
    const destination = Array.from(footnotes ?? []).find(({ dataset }) => dataset.footnote === target)
    if (!destination) return
    openFolds(destination)
    destination.scrollIntoView({ block: 'nearest' })
    destination.focus()
  }
  // A footnote with several references has "↩2" as well.
  const isBack = children.startsWith('↩')
  return (
    <button
      type="button"
      className="footnote"
      aria-label={isBack ? t('back-to-text') : `${t('footnote')} ${children}`}
      data-footnote={id || undefined}
      onClick={jump}
    >
      {children}
    </button>
  )
}

function Footnotes({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <section className="footnotes" aria-label={t('footnotes')}>
      <ol>{children}</ol>
    </section>
  )
}
