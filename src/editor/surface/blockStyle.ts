import type { TElement } from 'platejs'
import type { CSSProperties } from 'react'
import { itemNumber } from '../document/itemNumber.ts'

const bullets = ['disc', 'circle', 'square', 'disclosure-open', 'disclosure-closed']

export const hasBullet = ({ listStyleType }: TElement) =>
  typeof listStyleType === 'string' && bullets.includes(listStyleType)

/** List items are siblings without a list element, which each change of a neighbour would split or merge. */
export function listAttributes(style: string, element: TElement) {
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
      counterSet: hasBullet(element) ? undefined : `list-item ${itemNumber(element)}`,
    },
  }
}

const indentWidth = 24
const alignments = ['left', 'center', 'right', 'end', 'justify'] as const

/** The margin of an indented block. */
export function indentOf({ indent }: TElement): number | undefined {
  const level = numberOr(indent, 0)
  return level > 0 ? level * indentWidth : undefined
}

/** The indentation, alignment and line height of a block. */
export function blockStyle(element: TElement): CSSProperties | undefined {
  const marginInlineStart = indentOf(element)
  const textAlign = alignments.find((known) => known === element.align)
  const lineHeight = numberOr(element.lineHeight, 0) || undefined
  return marginInlineStart || textAlign || lineHeight
    ? { marginInlineStart, textAlign, lineHeight }
    : undefined
}

const numberOr = (value: unknown, fallback: number) => (typeof value === 'number' ? value : fallback)
