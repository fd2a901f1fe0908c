import type { EditorMarks } from '../../document.ts'
import type { Look } from './pageText.ts'

const marksByName = new Map<string, keyof EditorMarks>([
  ['strong', 'bold'],
  ['b', 'bold'],
  ['em', 'italic'],
  ['i', 'italic'],
  ['del', 'strikethrough'],
  ['s', 'strikethrough'],
  ['strike', 'strikethrough'],
  ['code', 'code'],
])

/** Online word processors put all that is copied into one `<b>`, and take its weight back by a style. */
const plainWeight = /font-weight:\s*(?:normal|[1-4]00)/i
const whiteSpace = /.*white-space(?:-collapse)?:\s*([\w-]+)/is

/** How the text inside an element looks. */
export function lookInside(element: Element, outer: Look): Look {
  const style = element.getAttribute('style') ?? ''
  const mark = marksByName.get(element.localName)
  const isMarked = mark && !(mark === 'bold' && plainWeight.test(style))
  const spacing = whiteSpace.exec(style)?.[1]
  return {
    marks: isMarked ? { ...outer.marks, [mark]: true } : outer.marks,
    href: (element.localName === 'a' && element.getAttribute('href')) || outer.href,
    keepsBreaks: spacing ? /^(?:pre|break-spaces)/i.test(spacing) : outer.keepsBreaks,
  }
}
