import { textStyle } from '../../ui/textStyle.ts'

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

const alignments = ['left', 'center', 'right'] as const

export function plainProperties(element: HTMLElement): Record<string, unknown> {
  const properties: Record<string, unknown> = {}
  for (const { name, value } of element.attributes) {
    const property = Object.hasOwn(attributes, name) ? attributes[name] : undefined
    if (property) properties[property] = value
    if (switches.includes(name)) properties[name] = true
  }
  const textAlign = alignments.find((side) => side === element.getAttribute('align'))
  const style = {
    ...(element.hasAttribute('style') && textStyle(element.style)),
    ...(textAlign && { textAlign }),
  }
  return Object.keys(style).length > 0 ? { ...properties, style } : properties
}
