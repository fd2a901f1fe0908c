import { type MouseEvent, use } from 'react'
import type { BlockTag } from '../../contracts/notes/blockTags.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { formatNearDay } from '../../texts/dates/formatNearDay.ts'
import { parseDay } from '../../texts/dates/parseDay.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { calloutLooks } from '../../ui/textStyle.ts'
import { useEveryMinute } from '../../ui/useEveryMinute.ts'
import { LinkCard } from '../elements/LinkCard.tsx'
import { MarkdownImage } from '../elements/MarkdownImage.tsx'
import { Printed } from '../elements/Printed.ts'
import { openFolds } from '../openFolds.ts'
import type { ElementRenderer, ElementRenderers } from './elementRenderer.ts'
import { renderBlocks } from './renderBlocks.tsx'
import { safeLinkUrl, safeMediaUrl } from './safeUrl.ts'

const attribute = (element: Element, name: string) => element.getAttribute(name) || undefined
const directionOf = (element: Element) => attribute(element, 'dir')

/** The `width` attribute as the editor writes it: pixels or a percentage. */
function widthOf(element: Element): string | undefined {
  const [width, unit] = /^\d+(?:\.\d+)?(%|px)?$/.exec(attribute(element, 'width') ?? '') ?? []
  return width && (unit ? width : `${width}px`)
}

/** As in the editor, but half of a narrow card stays for the text. */
const marginOf = (element: Element) =>
  `min(${(Number(attribute(element, 'steps')) || 0) * 24 + (Number(attribute(element, 'margin')) || 0)}px, 50%)`

/** Footnote sections have a heading of their own, which is not rendered. */
const shownHeadings = ':is(h1, h2, h3, h4, h5, h6):not([data-footnotes] > *)'

function headingsOf(note: HTMLElement): Heading[] {
  const headings = Array.from(note.querySelectorAll(shownHeadings), (heading, index) => ({
    depth: Number(heading.localName[1]),
    text: heading.textContent?.trim() ?? '',
    index,
  }))
  return headings.filter(({ text }) => text)
}

/** Each table of contents repeats all headings: a thousand of both would be a million entries. */
const maxContents = 3

const renderContents: ElementRenderer = (element, render, { note }) => {
  const lists = note.getElementsByTagName('toc')
  const isShown = Array.from({ length: maxContents }, (_, index) => lists[index]).includes(element)
  return [
    isShown && <Contents key="contents" headings={headingsOf(note)} />,
    ...renderBlocks(element.childNodes, render),
  ]
}

/** A video or audio player. If the tag was never closed, the text after it is its child and is rendered below. */
const renderMedia: ElementRenderer = (element, render) => {
  const source = element.querySelector(':scope > source')
  const src = safeMediaUrl(element.getAttribute('src') ?? source?.getAttribute('src') ?? null)
  const Player = element.localName === 'audio' ? 'audio' : 'video'
  return [
    src && (
      <div key="media" className="media" style={{ width: widthOf(element) }}>
        <Player src={src} controls preload="metadata" />
      </div>
    ),
    ...renderBlocks(element.childNodes, render),
  ]
}

/** A link to a file or to an embedded page of another site. */
const renderFile: ElementRenderer = (element, render) => {
  const href = safeLinkUrl(element.getAttribute('src'))
  const name = attribute(element, 'name') ?? href?.split(/[?#]/)[0]?.split('/').at(-1)
  return [
    href && (
      <LinkCard
        key="file"
        href={href}
        text={element.localName === 'file' ? name : href}
        icon={element.localName === 'file' ? 'document' : 'link'}
        isBlock
      />
    ),
    ...renderBlocks(element.childNodes, render),
  ]
}

/** Elements of notes beyond Markdown and HTML. */
export const noteElements: ElementRenderers & Record<BlockTag, ElementRenderer> = {
  callout: (element, render) => (
    <div dir={directionOf(element)} {...calloutLooks(attribute(element, 'backgroundColor'))}>
      <span className="callout-icon">{attribute(element, 'icon') ?? '💡'}</span>
      <div>{renderBlocks(element.childNodes, render)}</div>
    </div>
  ),
  column_group: (element, render) => (
    <div className="columns" dir={directionOf(element)}>
      {render(element.children)}
    </div>
  ),
  column: (element, render) => (
    <div style={{ width: widthOf(element) ?? '100%' }}>{renderBlocks(element.childNodes, render)}</div>
  ),
  toggle: (element, render) => (
    <p className="toggle-line" dir={directionOf(element)}>
      {render(element.childNodes, { hasTags: true })}
    </p>
  ),
  'toggle-content': (element, render) => (
    <div className="toggle-content" dir={directionOf(element)}>
      {renderBlocks(element.childNodes, render)}
    </div>
  ),
  'indented-block': (element, render) => (
    <div
      className="indented-block"
      dir={directionOf(element)}
      style={{ marginInlineStart: marginOf(element) }}
    >
      {renderBlocks(element.childNodes, render)}
    </div>
  ),
  toc: renderContents,
  excalidraw: (element, render) => [
    <Drawing
      key="drawing"
      src={safeMediaUrl(element.getAttribute('src'))}
      hasPhotos={element.hasAttribute('photos')}
    />,
    ...renderBlocks(element.childNodes, render),
  ],
  date: (element) => <DateText value={attribute(element, 'value') ?? element.textContent ?? ''} />,
  video: renderMedia,
  audio: renderMedia,
  file: renderFile,
  media_embed: renderFile,
  'app-block': (element, render) => [
    <AppContent
      key="app"
      appId={attribute(element, 'appId')}
      title={attribute(element, 'fallbackTitle') ?? ''}
      summary={attribute(element, 'fallbackSummary')}
    />,
    ...renderBlocks(element.childNodes, render),
  ],
}

interface Heading {
  depth: number
  text: string
  /** Index among all headings of the note, including empty ones. */
  index: number
}

/** The table of contents. */
function Contents({ headings }: { headings: Heading[] }) {
  const { t } = useTranslation()
  const jump = (event: MouseEvent, index: number) => {
    event.stopPropagation()
    const note = event.currentTarget.closest('.markdown-body')
    const heading = note?.querySelectorAll('h1, h2, h3, h4, h5, h6')[index]
    if (!heading) return
    openFolds(heading)
    heading.scrollIntoView()
  }
  if (headings.length === 0) return <p className="note-contents">{t('create-heading-for-contents')}</p>
  return (
    <nav className="note-contents">
      {headings.map(({ depth, text, index }) => (
        <button key={index} type="button" data-depth={depth} onClick={(event) => jump(event, index)}>
          {text}
        </button>
      ))}
    </nav>
  )
}

interface AppContentProps {
  appId?: string
  title: string
  summary?: string
}

/** Content of an App, described without loading the App. */
function AppContent({ appId, title, summary }: AppContentProps) {
  const { t } = useTranslation()
  const label = t('app-content')
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset belongs to forms
    <div role="group" aria-label={label} data-app-block="true" data-app-id={appId} className="app-block">
      <small>{label}</small>
      <strong>{title}</strong>
      {summary && <span>{summary}</span>}
    </div>
  )
}

/** An ISO date as the editor stores it; anything else is shown as written. */
function DateText({ value }: { value: string }) {
  // The elements of a note are cached, and would keep the date of another language or day.
  useTranslation()
  useEveryMinute()
  // Who gets a picture of the note reads it on another day.
  const format = use(Printed) ? (day: Date) => formatDay(day, 'longDay') : formatNearDay
  const day = parseDay(value)
  return (
    <time className="date" dateTime={day && value}>
      {day ? format(day) : value}
    </time>
  )
}

/** A drawing that was never saved has no picture. Its name stands in: a note with nothing else would look empty. */
function Drawing({ src, hasPhotos }: { src?: string; hasPhotos: boolean }) {
  const { t } = useTranslation()
  if (src) {
    const className = hasPhotos ? 'whole-image' : 'whole-image drawing-image'
    return <MarkdownImage src={src} alt={t('drawing')} className={className} />
  }
  return (
    <div className="app-block">
      <small>{t('drawing')}</small>
    </div>
  )
}
