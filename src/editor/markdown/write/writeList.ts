import type { List, ListItem, RootContent } from 'mdast'
import type { EditorBlock } from '../../document.ts'
import { itemNumber } from '../../itemNumber.ts'
import { canBeItem, type ItemBlock, isHeading } from '../nodeKinds.ts'

export type ListBlock = ItemBlock & { listStyleType: string }

export const isListBlock = (block: EditorBlock): block is ListBlock =>
  !!block.listStyleType && canBeItem(block)

interface OpenList {
  list: List
  indent: number
  kind: 'decimal' | 'disc' | 'todo'
}

/** What Markdown makes of an item in a list. A task without a box is an item like others. */
function kindOf({ listStyleType, checked }: ListBlock, open?: OpenList): OpenList['kind'] {
  if (listStyleType === 'decimal') return 'decimal'
  const isTask = listStyleType === 'todo' && (checked !== undefined || open?.kind === 'todo')
  return isTask ? 'todo' : 'disc'
}

/** Items after the first task of a list are tasks too, so plain items may come before one but not behind it. */
const takesIn = (open: OpenList, kind: OpenList['kind']) =>
  open.kind === kind || (open.kind === 'disc' && kind === 'todo')

/** Within one list Markdown knows only the first number. */
const countsAnew = ({ list }: OpenList, item: ListBlock) =>
  list.ordered &&
  item.listRestart !== undefined &&
  itemNumber(item) !== (list.start ?? 1) + list.children.length

/** Builds the lists that a row of items stands for. */
export function writeList(items: ListBlock[], write: (item: ListBlock) => RootContent[]): List[] {
  const lists: List[] = []
  const open: OpenList[] = []
  for (const item of items) {
    const indent = item.indent ?? 1
    while (open.length > 1 && (open.at(-1)?.indent ?? 0) > indent) open.pop()
    let current = open.at(-1)
    const kind = kindOf(item, current)
    const isDeeper = !!current && indent > current.indent
    if (!current || isDeeper || !takesIn(current, kind) || countsAnew(current, item)) {
      if (current && !isDeeper) open.pop()
      const ordered = kind === 'decimal'
      const list: List = {
        type: 'list',
        ordered,
        start: ordered ? itemNumber(item) : null,
        spread: false,
        children: [],
      }
      const parent = open.at(-1)?.list.children.at(-1)
      if (parent) parent.children.push(list)
      else lists.push(list)
      current = { list, indent, kind }
      open.push(current)
    }
    current.kind = kind
    const checked = kind === 'todo' && item.checked !== undefined ? item.checked : null
    const written: ListItem = { type: 'listItem', checked, spread: false, children: [] }
    // A box stands before text only, which a picture can be a part of, but not the signs of a heading.
    const content = write(checked !== null && isHeading(item) ? { ...item, type: 'p' } : item).map(
      (node): RootContent =>
        checked !== null && node.type === 'html' ? { type: 'paragraph', children: [node] } : node,
    )
    written.children.push(...content.filter(isItemContent))
    current.list.children.push(written)
  }
  return lists
}

const isItemContent = (node: RootContent): node is ListItem['children'][number] =>
  node.type === 'paragraph' || node.type === 'heading' || node.type === 'html'
