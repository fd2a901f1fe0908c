import type { List, ListItem, RootContent } from 'mdast'
import type { EditorBlock, ListProperties } from '../../document.ts'
import { itemNumber } from '../../itemNumber.ts'
import { canBeItem, isHeading } from '../nodeKinds.ts'

type ReadBlocks = (nodes: RootContent[]) => EditorBlock[]

/** For a list right behind another. The editor would count on from the last number that it finds there. */
export const countedAnew = (items: EditorBlock[]): EditorBlock[] =>
  items.map((item, index) =>
    index === 0 && item.listStyleType === 'decimal' ? { ...item, listRestart: itemNumber(item) } : item,
  )

/**
 * The block of an item that carries its mark, and those behind it. A quote or a table can't carry one, so an empty
 * line does.
 */
function readContent(nodes: RootContent[], readBlocks: ReadBlocks, indent: number) {
  const firstList = nodes.findIndex(({ type }) => type === 'list')
  const blocks = nodes.flatMap((node, index) => {
    if (node.type !== 'list') return readBlocks([node]).map((block) => ({ ...block, indent }))
    const items = readList(node, readBlocks, indent)
    return index > firstList ? countedAnew(items) : items
  })
  const [first, ...rest] = blocks
  if (first && canBeItem(first) && !first.listStyleType) return { line: first, rest }
  const line: EditorBlock = { type: 'p', children: [{ text: '' }] }
  return { line, rest: blocks }
}

/** A list is a row of paragraphs that know how deep they stand in and what mark they have. */
export function readList(list: List, readBlocks: ReadBlocks, indent = 1): EditorBlock[] {
  let listStyleType = list.ordered ? 'decimal' : 'disc'
  let before: ReturnType<typeof readContent> | undefined

  const readItem = ({ checked, children }: ListItem, index: number): EditorBlock[] => {
    if (typeof checked === 'boolean') listStyleType = 'todo'
    const { line, rest } = readContent(children, readBlocks, indent + 1)
    const number = (list.start ?? 1) + index
    // The editor counts anew behind a block that is no item, and where headings begin or end.
    const isCounted = before
      ? before.rest.every((block) => block.listStyleType) && isHeading(before.line) === isHeading(line)
      : number === 1
    before = { line, rest }
    const properties: ListProperties = {
      indent,
      listStyleType,
      ...(typeof checked === 'boolean' && { checked }),
      ...(list.ordered && { listStart: number }),
      ...(list.ordered && !isCounted && { listRestartPolite: number }),
    }
    return [{ ...line, ...properties }, ...rest]
  }

  return list.children.flatMap(readItem)
}
