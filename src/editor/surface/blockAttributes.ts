import type { TElement } from 'platejs'
import type { CSSProperties } from 'react'
import { itemNumber } from '../itemNumber.ts'

const indentWidth = 24
const bullets = ['disc', 'circle', 'square', 'disclosure-open', 'disclosure-closed']
const alignments = ['left', 'center', 'right', 'end', 'justify'] as const

const numberOr = (value: unknown, other: number) => (typeof value === 'number' ? value : other)

/** A list item is the block itself: a list around it would be torn apart by every change of its neighbours. */
function listAttributes(style: string, element: TElement) {
  if (style === 'todo') {
    return {
      role: 'listitem',
      className: 'quenzo-editor-list quenzo-editor-todo',
      'data-checked': element.checked === true || undefined,
    }
  }
  return {
    role: 'listitem',
    className: 'quenzo-editor-list',
    style: {
      display: 'list-item',
      listStyleType: style,
      counterSet: bullets.includes(style) ? undefined : `list-item ${itemNumber(element)}`,
    },
  }
}

function blockStyle(element: TElement): CSSProperties | undefined {
  const indent = numberOr(element.indent, 0)
  const align = alignments.find((known) => known === element.align)
  const lineHeight = numberOr(element.lineHeight, 0)
  if (indent <= 0 && !align && !lineHeight) return undefined
  return {
    marginLeft: indent > 0 ? indent * indentWidth : undefined,
    textAlign: align,
    lineHeight: lineHeight || undefined,
  }
}

/** What any block may carry besides its kind: its id, its place in a list, indentation, alignment, line height. */
export function blockAttributes(element: TElement) {
  const list = typeof element.listStyleType === 'string' && listAttributes(element.listStyleType, element)
  const style = blockStyle(element)
  const id = { 'data-block-id': typeof element.id === 'string' ? element.id : undefined }
  return list ? { ...id, ...list, style: { ...list.style, ...style } } : { ...id, style }
}
