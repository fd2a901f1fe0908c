import { FootnoteLink, Footnotes } from '../elements/Footnotes.tsx'
import { LinkCard } from '../elements/LinkCard.tsx'
import { MarkdownImage, NoteImage } from '../elements/MarkdownImage.tsx'
import { readList, readListItem } from '../tasks/readTasks.tsx'
import { plainProperties } from './plainElements.ts'
import type { ElementReaders, ReadElement } from './Reading.ts'
import { readBlocks } from './readBlocks.tsx'
import { readCode } from './readCode.tsx'
import { readTable } from './readTable.tsx'
import { linkAddress, mediaAddress } from './safeAddress.ts'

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
