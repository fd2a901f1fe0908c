import { type BlockLayout, mergedCells, readLayout } from '../../contracts/notes/blockLayout.ts'
import { readableForeground } from '../../stores/user/themePalette.ts'

/**
 * Gives blocks the looks that the editor writes into a comment before them. They become attributes, which are checked like
 * those of any HTML in the note.
 */
export function applyLayouts(note: HTMLElement) {
  const walker = note.ownerDocument.createTreeWalker(note, NodeFilter.SHOW_COMMENT)
  const comments: Comment[] = []
  while (walker.nextNode()) if (walker.currentNode instanceof Comment) comments.push(walker.currentNode)
  for (const comment of comments) {
    const layout = readLayout(`<!--${comment.data}-->`)
    const block = blockBehind(comment)
    if (!layout || !block) continue
    if (isList(block)) alignItems(listsFrom(block).flatMap(itemsOf), layout)
    else if (block instanceof HTMLTableElement) layOutTable(block, layout)
    else if (layout.align) block.setAttribute('align', layout.align)
    const { indent = 0, margin = 0 } = layout
    if (indent || margin)
      for (const one of isList(block) ? listsFrom(block) : [block]) wrap(one, { indent, margin })
  }
}

function blockBehind({ nextSibling }: Node): HTMLElement | undefined {
  const next = nextSibling instanceof Text && !nextSibling.data.trim() ? nextSibling.nextSibling : nextSibling
  // The look of a toggle is that of its line, not of what it holds.
  const block =
    next instanceof HTMLDetailsElement ? (next.querySelector(':scope > summary > p') ?? next) : next
  return block instanceof HTMLElement ? block : undefined
}

const isList = ({ localName }: Element) => /^[uo]l$/.test(localName)

/** A list and those directly behind it. */
function listsFrom(list: HTMLElement): HTMLElement[] {
  const next = blockBehind(list)
  return next && isList(next) ? [list, ...listsFrom(next)] : [list]
}

const itemsOf = (list: Element): Element[] =>
  [...list.children].flatMap((item) => [item, ...[...item.children].filter(isList).flatMap(itemsOf)])

function alignItems(all: Element[], { items = {} }: BlockLayout) {
  for (const [number, item] of all.entries()) {
    // What is nested in an item does not follow its alignment, as in the editor.
    const align = items[number] ?? (item.parentElement?.closest('li[align]') ? 'start' : undefined)
    if (align) item.setAttribute('align', align)
  }
}

function wrap(block: HTMLElement, { indent, margin }: { indent: number; margin: number }) {
  const wrapper = block.ownerDocument.createElement('indented-block')
  wrapper.setAttribute('steps', String(indent))
  wrapper.setAttribute('margin', String(margin))
  if (block.dir) wrapper.dir = block.dir
  block.before(wrapper)
  wrapper.append(block)
}

function layOutTable(table: HTMLTableElement, layout: BlockLayout) {
  const { columns = [], rows = [], cells = [] } = layout
  const grid = Array.from(table.rows, (row) => [...row.cells])
  const size = { rows: grid.length, columns: grid[0]?.length ?? 0 }
  for (const [row, line] of grid.entries()) {
    for (const [column, { style }] of line.entries()) {
      if (columns[column]) style.width = `${columns[column]}px`
      if (rows[row]) style.height = `${rows[row]}px`
    }
  }
  for (const { at, background, align, open = [] } of cells) {
    for (const [row, column] of at) {
      const cell = grid[row]?.[column]
      if (!cell) continue
      if (background) {
        cell.style.backgroundColor = background
        cell.style.color = readableForeground(background)
      }
      if (align) cell.align = align
      for (const side of open) cell.style.setProperty(`border-${side}-style`, 'hidden')
    }
  }
  const isEmpty = (row: number, column: number) => grid[row]?.[column]?.childNodes.length === 0
  const merged = mergedCells(layout, size, isEmpty)
  for (const { row, column, rows: rowSpan, columns: colSpan } of merged) {
    for (let index = 1; index < rowSpan * colSpan; index++) {
      grid[row + Math.floor(index / colSpan)]?.[column + (index % colSpan)]?.remove()
    }
    const cell = grid[row]?.[column]
    if (!cell) continue
    Object.assign(cell, { rowSpan, colSpan })
    if (colSpan > 1) cell.style.width = ''
  }
  // A cell of the head can't cover any of the body, and pages of rows would cut a merged one.
  const [body] = table.tBodies
  if (body && table.tHead && merged.some((cell) => cell.rows > 1)) {
    body.prepend(...table.tHead.rows)
    table.tHead.remove()
  }
}
