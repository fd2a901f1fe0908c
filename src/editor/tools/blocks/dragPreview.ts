import type { PlateEditor } from 'platejs/react'

/** Gaps up to this height are those between any two blocks, which the preview leaves out. */
const ordinaryGap = 15

/** More would not fit on the screen, and copying them would delay the drag. */
const maximalBlocks = 20

/** Copies of the dragged blocks as they look now, with the gaps between them. */
export function createDragPreviewElements(editor: PlateEditor, blocks: HTMLElement[]): HTMLElement[] {
  const surface = editor.api.toDOMNode(editor)
  return blocks.slice(0, maximalBlocks).map((block, index) => {
    const copy = block.cloneNode(true)
    const box = document.createElement('div')
    box.className = 'drag-preview-block'
    if (copy instanceof HTMLElement) box.append(scrolledLike(block, copy))
    const before = blocks[index - 1]
    const gap = before ? block.getBoundingClientRect().top - before.getBoundingClientRect().bottom : 0
    if (gap > ordinaryGap) box.style.marginTop = `${gap}px`
    // The editor finds its content by these attributes, and would take the copy for it.
    for (const element of [box, ...box.querySelectorAll('*')]) {
      for (const name of element.getAttributeNames()) {
        if (/^data-(?:slate|block|table-cell)/.test(name)) element.removeAttribute(name)
      }
    }
    box.style.width = `${block.getBoundingClientRect().width || surface?.clientWidth || 0}px`
    return box
  })
}

/** Shows the part of a wide table or of code that is scrolled into view. */
function scrolledLike(block: HTMLElement, copy: HTMLElement): HTMLElement {
  const { scrollLeft, scrollWidth, clientWidth } = block
  if (scrollWidth <= clientWidth || scrollLeft === 0) return copy
  const inner = document.createElement('div')
  inner.style.width = `${scrollWidth}px`
  inner.style.padding = getComputedStyle(block).padding
  inner.style.transform = `translateX(${-scrollLeft}px)`
  inner.append(...copy.childNodes)
  copy.style.padding = '0'
  copy.style.overflow = 'hidden'
  copy.append(inner)
  return copy
}

/** How far the preview begins above a block, so that the copy of this block lies exactly over it. */
export function calculatePreviewTop(blocks: HTMLElement[], element: HTMLElement): number {
  const [first = element] = blocks
  return element.getBoundingClientRect().top - first.getBoundingClientRect().top
}

/** Shows copies of the blocks under the pointer for as long as they are dragged. */
export function showPreview(
  editor: PlateEditor,
  { dataTransfer, clientX, clientY }: DragEvent,
  blocks: HTMLElement[],
  pressed: HTMLElement,
) {
  const preview = document.createElement('div')
  preview.className = 'drag-preview prose'
  preview.append(...createDragPreviewElements(editor, blocks))
  document.body.append(preview)
  const { left, top } = pressed.getBoundingClientRect()
  dataTransfer?.setDragImage(
    preview,
    Math.max(clientX - left, 0),
    clientY - top + calculatePreviewTop(blocks, pressed),
  )
  // The browser has its picture as soon as the event is over.
  setTimeout(() => preview.remove())
}
