export interface FloatingToolbarPosition {
  left: number
  top: number
  /** Above or below the selection. */
  placement: 'top' | 'bottom'
}

/** Kept free at the top of the window, for the toolbar and the bars of the page. */
const roomAbove = 96
const toolbarHeight = 40
const gap = 10
const edge = 18

/**
 * The place beside the selected text, where the toolbar covers no part of the formatting bar above the text. Undefined if
 * nothing is selected in the editor.
 */
export function getFloatingToolbarPosition(
  root: HTMLElement,
  formattingBar?: Element | null,
): FloatingToolbarPosition | undefined {
  const selection = window.getSelection()
  if (!selection?.rangeCount || selection.isCollapsed) return undefined
  if (!root.contains(selection.anchorNode) || !root.contains(selection.focusNode)) return undefined
  const range = selection.getRangeAt(0)
  if (!hasText(range)) return undefined
  const { left, width, height, top, bottom } = boxOf(range)
  if (width === 0 && height === 0) return undefined
  const bar = formattingBar?.getBoundingClientRect()
  // On phones it is empty.
  const barEnd = bar && bar.height > 0 ? bar.bottom : 0
  const placement = top > Math.max(roomAbove, barEnd + toolbarHeight + gap) ? 'top' : 'bottom'
  return {
    left: Math.min(Math.max(left + width / 2, edge), window.innerWidth - edge),
    top: placement === 'top' ? top - gap : bottom + gap,
    placement,
  }
}

/** Whether anything but white space is selected. The text of a whole note would take too long to read. */
function hasText({ startContainer, startOffset, endContainer, endOffset, commonAncestorContainer }: Range) {
  const texts = document.createTreeWalker(commonAncestorContainer, NodeFilter.SHOW_TEXT)
  texts.currentNode = startContainer
  for (let node: Node | null = startContainer; node; node = texts.nextNode()) {
    if (node instanceof Text) {
      const from = node === startContainer ? startOffset : 0
      const to = node === endContainer ? endOffset : undefined
      if (/[^\s\u200B\uFEFF]/.test(node.data.slice(from, to))) return true
    }
    if (node === endContainer) return false
  }
  return false
}

/**
 * The box around the selected text. Measuring each line of a long selection would take all the time of a frame while it
 * is scrolled, so one that spans several groups of blocks is measured by its first and last element.
 */
function boxOf(range: Range) {
  const around = elementOf(range.commonAncestorContainer)
  if (!around.querySelector('[data-slate-chunk]')) return range.getBoundingClientRect()
  const { left, width } = around.getBoundingClientRect()
  const { top } = elementOf(range.startContainer).getBoundingClientRect()
  const { bottom } = elementOf(range.endContainer).getBoundingClientRect()
  return { left, width, top, bottom, height: bottom - top }
}

const elementOf = (node: Node): Element =>
  node instanceof Element ? node : (node.parentElement ?? document.documentElement)
