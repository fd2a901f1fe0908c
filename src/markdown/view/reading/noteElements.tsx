import { AppContent } from '../elements/AppContent.tsx'
import { Contents, type Heading } from '../elements/Contents.tsx'
import { DateText } from '../elements/DateText.tsx'
import { Drawing } from '../elements/Drawing.tsx'
import { LinkCard } from '../elements/LinkCard.tsx'
import type { ElementReaders, ReadElement } from './Reading.ts'
import { readBlocks } from './readBlocks.tsx'
import { linkAddress, mediaAddress } from './safeAddress.ts'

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
