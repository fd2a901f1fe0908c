import type { MouseEvent } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { dayInWords } from '../elements/dayInWords.ts'
import { LinkCard } from '../elements/LinkCard.tsx'
import type { ElementReaders, ReadElement } from './Reading.ts'
import { readBlocks } from './readBlocks.tsx'
import { linkAddress, mediaAddress } from './safeAddress.ts'

interface AppContentProps {
  appId?: string
  title: string
  summary?: string
}

/** What an App left in the note, in words that hold without the App. */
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

/** A day as the editor stores it, or a date as somebody wrote it. */
function DateText({ value }: { value: string }) {
  const { i18n } = useTranslation()
  const day = dayInWords(value, new Date(), i18n.language)
  return (
    <time className="date" dateTime={day && value}>
      {day ?? value}
    </time>
  )
}

/** Stands for a drawing that cannot be shown here, or a note of nothing else would look empty. */
function Drawing() {
  const { t } = useTranslation()
  return (
    <div className="app-block">
      <small>{t('drawing')}</small>
    </div>
  )
}

const attribute = (element: Element, name: string) => element.getAttribute(name) || undefined

/** A size as the editor writes it: pixels or a part of the line. */
function widthOf(element: Element): string | undefined {
  const [width, unit] = /^\d+(?:\.\d+)?(%|px)?$/.exec(attribute(element, 'width') ?? '') ?? []
  return width && (unit ? width : `${width}px`)
}

/** The footnotes come with a heading that is not shown. */
const shownHeadings = ':is(h1, h2, h3, h4, h5, h6):not([data-footnotes] > *)'

function headingsOf(note: HTMLElement): Heading[] {
  const headings = Array.from(note.querySelectorAll(shownHeadings), (heading, index) => ({
    depth: Number(heading.localName[1]),
    text: heading.textContent?.trim() ?? '',
    index,
  }))
  return headings.filter(({ text }) => text)
}

/** Each list repeats all headings: a thousand of both would be a million entries. */
const mostContents = 3

const readContents: ReadElement = (element, read, { note }) => {
  const lists = note.getElementsByTagName('toc')
  const isShown = Array.from({ length: mostContents }, (_, index) => lists[index]).includes(element)
  return [
    isShown && <Contents key="contents" headings={headingsOf(note)} />,
    ...readBlocks(element.childNodes, read),
  ]
}

/** A film or a sound. What stands in an element that nobody closed follows it. */
const readMedia: ReadElement = (element, read) => {
  const source = element.querySelector(':scope > source')
  const src = mediaAddress(element.getAttribute('src') ?? source?.getAttribute('src') ?? null)
  const Player = element.localName === 'audio' ? 'audio' : 'video'
  return [
    src && (
      <div key="media" className="media" style={{ width: widthOf(element) }}>
        <Player src={src} controls preload="metadata" />
      </div>
    ),
    ...readBlocks(element.childNodes, read),
  ]
}

/** A file, or another site's player, by its link. */
const readFile: ReadElement = (element, read) => {
  const href = linkAddress(element.getAttribute('src'))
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
    ...readBlocks(element.childNodes, read),
  ]
}

/** The elements that a note has besides those of Markdown and HTML. */
export const noteElements: ElementReaders = {
  callout: (element, read) => (
    <div className="callout" style={{ backgroundColor: attribute(element, 'backgroundColor') }}>
      <span className="callout-icon">{attribute(element, 'icon') ?? '💡'}</span>
      <div>{readBlocks(element.childNodes, read)}</div>
    </div>
  ),
  column_group: (element, read) => <div className="columns">{read(element.children)}</div>,
  column: (element, read) => (
    <div style={{ width: widthOf(element) ?? '100%' }}>{readBlocks(element.childNodes, read)}</div>
  ),
  toggle: (element, read) => <p className="toggle-line">{read(element.childNodes, { hasTags: true })}</p>,
  toc: readContents,
  excalidraw: (element, read) => [<Drawing key="drawing" />, ...readBlocks(element.childNodes, read)],
  date: (element) => <DateText value={attribute(element, 'value') ?? element.textContent ?? ''} />,
  video: readMedia,
  audio: readMedia,
  file: readFile,
  media_embed: readFile,
  'app-block': (element, read) => [
    <AppContent
      key="app"
      appId={attribute(element, 'appId')}
      title={attribute(element, 'fallbackTitle') ?? ''}
      summary={attribute(element, 'fallbackSummary')}
    />,
    ...readBlocks(element.childNodes, read),
  ],
}

interface Heading {
  depth: number
  text: string
  /** Its place among all headings of the note. */
  index: number
}

/** The headings of the note, each leading to its place. */
function Contents({ headings }: { headings: Heading[] }) {
  const { t } = useTranslation()
  const jump = (event: MouseEvent, index: number) => {
    event.stopPropagation()
    const note = event.currentTarget.closest('.markdown-body')
    note?.querySelectorAll('h1, h2, h3, h4, h5, h6')[index]?.scrollIntoView()
  }
  if (headings.length === 0) return <p className="contents">{t('create-heading-for-contents')}</p>
  return (
    <nav className="contents">
      {headings.map(({ depth, text, index }) => (
        <button key={index} type="button" data-depth={depth} onClick={(event) => jump(event, index)}>
          {text}
        </button>
      ))}
    </nav>
  )
}
