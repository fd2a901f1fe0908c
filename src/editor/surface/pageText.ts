import type { PlateEditor } from 'platejs/react'

/** Stands for a tag, a date or a formula. */
export const objectCharacter = '\uFFFC'

/** The text on the screen, with a line for each block. */
export interface PageText {
  text: string
  /** Where each text node begins and ends. */
  nodes: { node: Text; from: number; to: number }[]
  caret: number | undefined
}

const blocks = '[data-slate-node="element"]:not([data-slate-inline]), div, p, li'

export function readText(surface: HTMLElement): PageText {
  const { focusNode, focusOffset = 0 } = window.getSelection() ?? {}
  const page: PageText = { text: '', nodes: [], caret: undefined }
  let line: Node | undefined
  const add = (text: string, block: Node) => {
    if (line && line !== block) page.text += '\n'
    line = block
    page.text += text
  }
  const read = (node: Node, block: Node) => {
    if (node instanceof Text) {
      add('', block)
      const from = page.text.length
      if (node === focusNode) page.caret = from + written(node.data.slice(0, focusOffset)).length
      add(written(node.data), block)
      page.nodes.push({ node, from, to: page.text.length })
    } else if (node instanceof HTMLBRElement) {
      add('', block)
      line = node
    } else if (node instanceof HTMLElement) {
      const isRemoved = node.matches('del.suggestion-leaf')
      if (node.matches('[data-slate-void][data-slate-inline]')) add(objectCharacter, block)
      else if (node.contentEditable !== 'false' && !isRemoved)
        for (const child of node.childNodes) read(child, node.matches(blocks) ? node : block)
    }
  }
  read(surface, surface)
  return page
}

/** Leaves out the characters that only give the caret a place. */
const written = (text: string) => text.replaceAll('\uFEFF', '')

/** Between two texts, the point belongs to the first one, as for typed letters, or else to the one that begins there. */
export function pointAt(editor: PlateEditor, { nodes }: PageText, offset: number, isBeginning = false) {
  const place = isBeginning
    ? nodes.findLast(({ from }) => from <= offset)
    : nodes.find(({ to }) => offset <= to)
  if (!place) return
  const range = document.createRange()
  range.setStart(place.node, Math.min(offset, place.to) - place.from)
  return editor.api.toSlateRange(range, { exactMatch: false, suppressThrow: true })?.anchor
}
