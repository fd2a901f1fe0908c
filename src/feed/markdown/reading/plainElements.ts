import type { CSSProperties } from 'react'

const names =
  'h1 h2 h3 h4 h5 h6 blockquote ul ol li dl dt dd hr br div section details summary figure figcaption table thead ' +
  'tbody tfoot tr th td caption span em strong b i u s del ins mark small sub sup kbd samp var q cite abbr dfn ' +
  'time bdi bdo ruby rt rp wbr center address'

/** The elements that a note shows as they are. Of any other one only the content is shown. */
export const plainElements = new Set(names.split(' '))

/** What no page shows as text, with all it holds. */
export const hiddenElements = new Set(
  'script style template title head iframe object embed noscript noembed noframes select datalist'.split(' '),
)

/** Attributes that change how an element reads, by their name in React. Whatever else it has stays out. */
const attributes: Record<string, string> = {
  title: 'title',
  lang: 'lang',
  dir: 'dir',
  start: 'start',
  colspan: 'colSpan',
  rowspan: 'rowSpan',
}
const switches = ['open', 'reversed']

/** Larger letters would cover what stands around the note. */
const largestFont = '6rem'
const fontKeyword = /^(?:xx?-small|small|medium|large|x{1,3}-large)$/

/** Sizes that only name the next larger one are left out: one in another, they grow without an end. */
function textSize(size: string): string | undefined {
  if (fontKeyword.test(size)) return size
  return /\d/.test(size) ? `min(${size}, ${largestFont})` : undefined
}

/** The looks that the editor gives to text. Any other style could lay the note over the rest of the page. */
export function textStyle({ style }: HTMLElement): CSSProperties {
  const { color, backgroundColor, fontFamily, fontSize, fontWeight } = style
  return {
    ...(color && { color }),
    ...(backgroundColor && { backgroundColor }),
    ...(fontFamily && { fontFamily }),
    ...(fontSize && { fontSize: textSize(fontSize) }),
    ...(fontWeight && { fontWeight }),
  }
}

const alignments = ['left', 'center', 'right'] as const

export function plainProperties(element: HTMLElement): Record<string, unknown> {
  const properties: Record<string, unknown> = {}
  for (const { name, value } of element.attributes) {
    const property = Object.hasOwn(attributes, name) ? attributes[name] : undefined
    if (property) properties[property] = value
    if (switches.includes(name)) properties[name] = true
  }
  const textAlign = alignments.find((side) => side === element.getAttribute('align'))
  const style = { ...(element.hasAttribute('style') && textStyle(element)), ...(textAlign && { textAlign }) }
  return Object.keys(style).length > 0 ? { ...properties, style } : properties
}
