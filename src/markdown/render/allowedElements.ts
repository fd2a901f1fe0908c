import type { CSSProperties } from 'react'
import { textStyle } from '../../ui/textStyle.ts'

const names =
  'h1 h2 h3 h4 h5 h6 blockquote ul ol li dl dt dd hr br div section details summary figure figcaption table thead ' +
  'tbody tfoot tr th td caption span em strong b i u s del ins mark small sub sup kbd samp var q cite abbr dfn ' +
  'time bdi bdo ruby rt rp wbr center address'

/** Elements that are rendered as they are. Of any other element only the children are rendered. */
export const allowedElements = new Set(names.split(' '))

/** Elements that are dropped together with their children. */
export const hiddenElements = new Set(
  'script style template title head iframe object embed noscript noembed noframes select datalist'.split(' '),
)

/** Allowed attributes and their React names. All others are dropped. */
const attributes: Record<string, string> = {
  title: 'title',
  lang: 'lang',
  dir: 'dir',
  start: 'start',
  colspan: 'colSpan',
  rowspan: 'rowSpan',
  'data-arabic': 'data-arabic',
}
const booleanAttributes = ['open', 'reversed']

const alignments = ['left', 'center', 'right', 'start', 'end', 'justify'] as const

export const alignmentOf = (element: Element) =>
  alignments.find((alignment) => alignment === element.getAttribute('align'))

/** Larger cells would push the text of others out of view. */
const cellSize = /^(?:\d{1,3}|[1-3]\d{3})px$/

function cellStyle({ style }: HTMLElement): CSSProperties {
  const isHidden = (side: string) => (side === 'hidden' ? side : undefined)
  return {
    ...(cellSize.test(style.width) && { width: style.width, minWidth: style.width }),
    ...(cellSize.test(style.height) && { height: style.height }),
    borderTopStyle: isHidden(style.borderTopStyle),
    borderRightStyle: isHidden(style.borderRightStyle),
    borderBottomStyle: isHidden(style.borderBottomStyle),
    borderLeftStyle: isHidden(style.borderLeftStyle),
  }
}

export function allowedProps(element: HTMLElement): Record<string, unknown> {
  const props: Record<string, unknown> = {}
  for (const { name, value } of element.attributes) {
    const prop = Object.hasOwn(attributes, name) ? attributes[name] : undefined
    if (prop) props[prop] = value
    if (booleanAttributes.includes(name)) props[name] = true
  }
  const textAlign = alignmentOf(element)
  const style = {
    ...(element.hasAttribute('style') && textStyle(element.style)),
    ...(element.hasAttribute('style') && /^t[hd]$/.test(element.localName) && cellStyle(element)),
    ...(textAlign && { textAlign }),
  }
  return Object.keys(style).length > 0 ? { ...props, style } : props
}
