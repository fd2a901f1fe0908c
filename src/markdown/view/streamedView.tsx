import { micromark } from 'micromark'
import type { ReactNode } from 'react'
import { MarkdownCodeBlock } from './elements/MarkdownCodeBlock.tsx'
import { NoteImage } from './elements/MarkdownImage.tsx'
import { markdownElements } from './reading/markdownElements.tsx'
import type { ElementReaders } from './reading/Reading.ts'
import { readHtml } from './reading/readHtml.tsx'
import { mediaAddress } from './reading/safeAddress.ts'

/** Half a drawing or half a card would jump with every word that arrives. */
const readers: ElementReaders = {
  ...markdownElements,
  p: (element, read) => <p>{read(element.childNodes)}</p>,
  img: (element) => {
    const src = mediaAddress(element.getAttribute('src'))
    return src && <NoteImage src={src} alt={element.getAttribute('alt') ?? ''} />
  },
  pre: ({ firstElementChild: code }) => (
    <MarkdownCodeBlock className={code?.className} source={code?.textContent ?? ''} />
  ),
}

export const streamedView = (markdown: string): ReactNode => readHtml(micromark(markdown), undefined, readers)
