import type { List, ListItem, RootContent } from 'mdast'
import type { EditorBlock } from '../../document/document.ts'
import { itemNumber } from '../../document/itemNumber.ts'
import { canBeItem, type ItemBlock, isHeading } from '../../document/nodeKinds.ts'

export type ListBlock = ItemBlock & { listStyleType: string }

export const isListBlock = (block: EditorBlock): block is ListBlock =>
  !!block.listStyleType && canBeItem(block)

/** Whether a block stands below a list item, and further in: it belongs to that item. */
export const isHeldBy = (item: EditorBlock | undefined, block: EditorBlock): boolean =>
  !!item && !isListBlock(block) && Number(block.indent ?? 0) > Number(item.indent ?? 1)

interface OpenList {
  list: List
  indent: number
  kind: 'decimal' | 'disc' | 'todo'
}

/** Returns the lists for a row of items, nested by their indent. */
export function serializeList(
  items: EditorBlock[],
  serializeItem: (item: EditorBlock) => RootContent[],
): List[] {
  const lists: List[] = []
  const open: OpenList[] = []
  for (const item of items) {
    const indent = Number(item.indent ?? 1)
    if (!isListBlock(item)) {
      while (open.length > 1 && (open.at(-1)?.indent ?? 0) >= indent) open.pop()
      const holder = open.at(-1)?.list.children.at(-1)
      holder?.children.push(...serializeItem(item).filter(isBlockContent))
      if (holder) holder.spread = true
      continue
    }
    while (open.length > 1 && (open.at(-1)?.indent ?? 0) > indent) open.pop()
    let current = open.at(-1)
    const kind = kindOf(item, current)
    const isDeeper = !!current && indent > current.indent
    if (!current || isDeeper || !accepts(current, kind) || restartsNumbering(current, item)) {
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
    const listItem: ListItem = { type: 'listItem', checked, spread: false, children: [] }
    // A checkbox must be followed by text, which can contain an image but not the marker of a heading.
    const content = serializeItem(checked !== null && isHeading(item) ? { ...item, type: 'p' } : item).map(
      (node): RootContent =>
        checked !== null && node.type === 'html' ? { type: 'paragraph', children: [node] } : node,
    )
    listItem.children.push(...content.filter(isItemContent))
    current.list.children.push(listItem)
  }
  return lists
}

/** A task without a checkbox is a bullet, except in a list of tasks. */
function kindOf({ listStyleType, checked }: ListBlock, open?: OpenList): OpenList['kind'] {
  if (listStyleType === 'decimal') return 'decimal'
  const isTask = listStyleType === 'todo' && (checked !== undefined || open?.kind === 'todo')
  return isTask ? 'todo' : 'disc'
}

/** All items after the first task of a list are parsed as tasks, so bullets can come before it but not after. */
const accepts = (open: OpenList, kind: OpenList['kind']) =>
  open.kind === kind || (open.kind === 'disc' && kind === 'todo')

/** Only the first number of a list counts in Markdown, so any other restart needs a new list. */
const restartsNumbering = ({ list }: OpenList, item: ListBlock) =>
  list.ordered &&
  item.listRestart !== undefined &&
  itemNumber(item) !== (list.start ?? 1) + list.children.length

const isBlockContent = (node: RootContent): node is ListItem['children'][number] =>
  node.type !== 'yaml' && node.type !== 'listItem' && !/^table(?:Row|Cell)$/.test(node.type)

const isItemContent = (node: RootContent): node is ListItem['children'][number] =>
  node.type === 'paragraph' || node.type === 'heading' || node.type === 'html'
