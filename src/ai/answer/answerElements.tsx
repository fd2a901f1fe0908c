import { Fragment, type ReactNode } from 'react'
import { holdsPictures } from '../../markdown/code/holdsPictures.ts'
import { languageOf } from '../../markdown/code/languageOf.ts'
import { MarkdownCodeBlock } from '../../markdown/code/MarkdownCodeBlock.tsx'
import { EmojiImage } from '../../markdown/elements/EmojiImage.tsx'
import { allowedProps } from '../../markdown/render/allowedElements.ts'
import type { ElementRenderer, ElementRenderers } from '../../markdown/render/elementRenderer.ts'
import { markdownElements } from '../../markdown/render/markdownElements.tsx'
import { safeLinkUrl, safeMediaUrl } from '../../markdown/render/safeUrl.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'

const checkMarks = /[\u2705\u2713\u2714]\uFE0F?/g

/** Removes check marks, which models overuse. */
export const withoutCheckMarks = (text: string) => text.replace(checkMarks, '')

/** A flag, a keycap, or a pictograph with its modifiers and joined parts. */
const emojiPattern =
  /(?:\p{RI}\p{RI}|[#*\d]\uFE0F?\u20E3|\p{ExtPict}[\uFE0F\uFE0E]?\p{EMod}?(?:\u200D\p{ExtPict}[\uFE0F\uFE0E]?\p{EMod}?)*)/gu

/** Draws each emoji as a picture. */
export function withEmojiImages(text: string): ReactNode {
  const emoji = text.match(emojiPattern)
  if (!emoji) return text
  return text.split(emojiPattern).map((words, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a text never changes
    <Fragment key={index}>
      {words}
      {emoji[index] && (
        <span className="answer-emoji">
          <EmojiImage emoji={emoji[index]} size={18} />
        </span>
      )}
    </Fragment>
  ))
}

/** Check marks stay: in comparisons they mean yes. */
const inCells: ElementRenderer = (element, render) => {
  const Cell = element.localName === 'th' ? 'th' : 'td'
  return <Cell {...allowedProps(element)}>{render(element.childNodes, { drawText: withEmojiImages })}</Cell>
}

const renderLink: ElementRenderer = (element, render) => {
  const href = safeLinkUrl(element.getAttribute('href'))
  const text = render(element.childNodes, { isInLink: true })
  return href ? (
    <a href={href} target="_blank" rel="noopener noreferrer">
      {text}
    </a>
  ) : (
    text
  )
}

/**
 * Only loads pictures from our service. Otherwise a prompt injection could make the model put the user's data into an
 * image URL, which sends it to a foreign host without a click.
 */
const renderImage: ElementRenderer = (element, _, { isInLink }) => {
  const src = safeMediaUrl(element.getAttribute('src'))
  if (!src) return null
  const alt = element.getAttribute('alt') || src
  if (src.startsWith(apiUrl('/api/file/')) || src.startsWith('data:')) return <img src={src} alt={alt} />
  if (isInLink) return alt
  return (
    <a href={src} target="_blank" rel="noopener noreferrer">
      {alt}
    </a>
  )
}

/** Mind maps and charts with pictures are shown as source code, because they would load them too. */
const renderCode: ElementRenderer = (element, render, context) => {
  const code = element.querySelector(':scope > code')
  const source = code?.textContent ?? ''
  return code && holdsPictures(languageOf(code.className), source) ? (
    <MarkdownCodeBlock className={code.className} source={source} />
  ) : (
    markdownElements.pre?.(element, render, context)
  )
}

/** Renderers for the elements of answers. */
export const answerElements: ElementRenderers = {
  ...markdownElements,
  pre: renderCode,
  p: (element, render) => <p {...allowedProps(element)}>{render(element.childNodes)}</p>,
  a: (element, render, context) =>
    'footnoteRef' in element.dataset || 'footnoteBackref' in element.dataset
      ? markdownElements.a?.(element, render, context)
      : renderLink(element, render, context),
  img: renderImage,
  table: (element, render) => (
    <div className="answer-table" dir={element.dir || undefined} data-ai-markdown-table>
      <table>{render(element.children)}</table>
    </div>
  ),
  th: inCells,
  td: inCells,
}

/** For streaming answers. Code is highlighted when it is complete. */
export const growingElements: ElementRenderers = {
  ...answerElements,
  pre: ({ firstElementChild: code }) => (
    <div className="code-frame">
      <pre>
        <code>{code?.textContent}</code>
      </pre>
    </div>
  ),
}
