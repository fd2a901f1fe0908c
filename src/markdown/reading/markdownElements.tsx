import type { MouseEvent, ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { HeavyBlock } from '../blocks/HeavyBlock.tsx'
import { EchartsWrapper, MarkmapWrapper, MermaidWrapper } from '../blocks/heavyBlocks.ts'
import { languageOf } from '../blocks/languageOf.ts'
import { LinkCard } from '../elements/LinkCard.tsx'
import { MarkdownCodeBlock } from '../elements/MarkdownCodeBlock.tsx'
import { MarkdownImage, NoteImage } from '../elements/MarkdownImage.tsx'
import { type Cell, MarkdownTable } from '../elements/MarkdownTable.tsx'
import { readList, readListItem } from '../tasks/readTasks.tsx'
import { plainProperties } from './plainElements.ts'
import type { ElementReaders, Read, ReadElement } from './Reading.ts'
import { readBlocks } from './readBlocks.tsx'
import { linkAddress, mediaAddress } from './safeAddress.ts'

interface FootnoteLinkProps {
  /** The name of this place, and of the one it leads to. Other notes on the page have the same ones. */
  id: string
  target: string
  children: ReactNode
}

/** Leads from a text to its footnote, and back. */
function FootnoteLink({ id, target, children }: FootnoteLinkProps) {
  const { t } = useTranslation()
  const jump = (event: MouseEvent) => {
    event.stopPropagation()
    const places = event.currentTarget
      .closest('.markdown-body')
      ?.querySelectorAll<HTMLElement>('[data-footnote]')
    const place = Array.from(places ?? []).find(({ dataset }) => dataset.footnote === target)
    place?.scrollIntoView({ block: 'nearest' })
    place?.focus()
  }
  const isBack = children === '↩'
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

/** The languages whose code is a drawing. */
const drawings = new Map<string, (source: string) => ReactNode>([
  ['mermaid', (source) => <MermaidWrapper content={source} />],
  ['mindmap', (source) => <MarkmapWrapper content={source} />],
  ['echarts', (source) => <EchartsWrapper options={source.trim()} />],
])

const readCode: ReadElement = (element, read) => {
  const code = element.querySelector(':scope > code')
  if (!code) return <pre>{read(element.childNodes, { hasTags: false })}</pre>
  const source = code.textContent ?? ''
  const draw = drawings.get(languageOf(code.className) ?? '')
  if (draw)
    return (
      <HeavyBlock source={source} isDrawing>
        {draw(source)}
      </HeavyBlock>
    )
  return <MarkdownCodeBlock className={code.className} source={source} />
}

const cellsOf = (row: Element | undefined, read: Read): Cell[] =>
  Array.from(row?.children ?? [], (cell) =>
    cell instanceof HTMLElement
      ? { content: read(cell.childNodes), properties: plainProperties(cell) }
      : { content: null },
  )

/** A table of Markdown has a head. One of HTML may be of any shape, and keeps it. */
const readTable: ReadElement = (element, read) => {
  const [head, body, ...others] = element.children
  if (head?.localName !== 'thead' || others.length > 0) {
    return (
      <div className="table-frame">
        <table>{read(element.children)}</table>
      </div>
    )
  }
  return (
    <MarkdownTable
      head={cellsOf(head.children[0], read)}
      rows={Array.from(body?.children ?? [], (row) => cellsOf(row, read))}
    />
  )
}

const readLink: ReadElement = (element, read) => {
  const address = element.getAttribute('href')
  if ('footnoteRef' in element.dataset || 'footnoteBackref' in element.dataset) {
    return (
      <FootnoteLink id={element.id} target={address?.slice(1) ?? ''}>
        {element.textContent}
      </FootnoteLink>
    )
  }
  const href = linkAddress(address)
  if (!href) return read(element.childNodes)
  return (
    <LinkCard
      href={href}
      text={read(element.childNodes, { hasTags: false, isInLink: true })}
      isBlock={false}
    />
  )
}

const pixels = (size: string | null) => Number(size) || undefined

const readImage: ReadElement = (element, _, { isInLink }) => {
  const src = mediaAddress(element.getAttribute('src'))
  if (!src) return null
  const Image = isInLink ? NoteImage : MarkdownImage
  return (
    <Image
      src={src}
      alt={element.getAttribute('alt') ?? ''}
      width={pixels(element.getAttribute('width'))}
      height={pixels(element.getAttribute('height'))}
    />
  )
}

/** A formula stays as it was typed until the typesetter is there. */
const readFormula: ReadElement = (element, _, { typeset }) => {
  const isOnOwnLine = element.hasAttribute('display')
  // Outside of formulas, a "<" that begins no tag is written so.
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

/** The elements that Markdown itself makes. */
export const markdownElements: ElementReaders = {
  p: (element, read) => readBlocks(element.childNodes, read, plainProperties(element)),
  a: readLink,
  code: (element) => <code>{element.textContent}</code>,
  pre: readCode,
  img: readImage,
  ul: readList,
  ol: readList,
  li: readListItem,
  table: readTable,
  formula: readFormula,
  section: (element, read) =>
    'footnotes' in element.dataset ? (
      <Footnotes>
        {Array.from(element.querySelectorAll(':scope > ol > li'), ({ id, childNodes }) => (
          <li key={id} data-footnote={id} tabIndex={-1}>
            {readBlocks(childNodes, read)}
          </li>
        ))}
      </Footnotes>
    ) : (
      readBlocks(element.childNodes, read)
    ),
}
