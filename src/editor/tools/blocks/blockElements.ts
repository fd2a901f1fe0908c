import type { NodeEntry, SlateEditor, TElement } from 'platejs'
import { inlineSign } from '../../../platform/inlinePosition.ts'

/** The rendered block around a target that can be moved: one of the note itself or of a column, not of a quote. */
export function blockAround(surface: HTMLElement, target: EventTarget | null): HTMLElement | undefined {
  let element = target instanceof Element ? target : null
  while (element && element !== surface) {
    if (element instanceof HTMLElement && element.dataset.blockId && isMovable(surface, element))
      return element
    element = element.parentElement
  }
  return undefined
}

function isMovable(surface: HTMLElement, block: HTMLElement): boolean {
  let parent = block.parentElement
  while (parent?.dataset.slateChunk) parent = parent.parentElement
  return parent === surface || parent?.dataset.column !== undefined
}

/** The rendered block of a table cell at a target. */
export function blockInCell(target: Element | null): HTMLElement | undefined {
  const blocks = [
    ...(target?.closest('td, th')?.querySelectorAll<HTMLElement>(':scope > [data-block-id]') ?? []),
  ]
  return blocks.find((block) => block.contains(target)) ?? blocks.at(-1)
}

/** The block beside a point in the margin. */
export function blockBeside(surface: HTMLElement, y: number): HTMLElement | undefined {
  const { left, right, width } = surface.getBoundingClientRect()
  const inset = Math.min(40, width / 2)
  return blockAround(surface, document.elementFromPoint(inlineSign() > 0 ? left + inset : right - inset, y))
}

/** The node of a rendered element, with its path. */
export function entryOf(editor: SlateEditor, element: Element): NodeEntry<TElement> | undefined {
  const node = editor.api.toSlateNode(element)
  const path = node && editor.api.findPath(node)
  return path && editor.api.node<TElement>(path)
}

/** The element that scrolls around another one, or the page. */
export function scrollerOf(element: Element): Element {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    const isScrolling = parent.scrollHeight > parent.clientHeight + 1
    if (isScrolling && /auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return document.scrollingElement ?? document.documentElement
}
