import type { List, ListItem, RootContent } from 'mdast'
import type { EditorBlock, ListProperties } from '../../document/document.ts'
import { itemNumber } from '../../document/itemNumber.ts'
import { canBeItem, isHeading } from '../../document/nodeKinds.ts'
import type { Paired } from './pairElements.ts'

interface ItemParser {
  pairTags: (nodes: RootContent[]) => Paired<RootContent>[]
  parseBlock: (node: Paired<RootContent>) => EditorBlock[]
}

/** Returns the items as a flat row of blocks with an indent and a list style. */
export function parseList(list: List, parser: ItemParser, indent = 1): EditorBlock[] {
  let listStyleType = list.ordered ? 'decimal' : 'disc'
  let before: ReturnType<typeof parseItem> | undefined

  const toBlocks = ({ checked, children }: ListItem, index: number): EditorBlock[] => {
    if (typeof checked === 'boolean') listStyleType = 'todo'
    const { line, rest } = parseItem(children, parser, indent + 1)
    const number = (list.start ?? 1) + index
    // The editor restarts the numbering after a block that is no item, and between headings and other items.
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

  return list.children.flatMap(toBlocks)
}

/**
 * Returns the block that becomes the list item, and those after it. A quote or a table can't be an item, so it follows
 * an empty one.
 */
function parseItem(nodes: RootContent[], parser: ItemParser, indent: number) {
  // Parsed one by one, the tags around a callout would never meet and become text.
  const children = parser.pairTags(nodes)
  const firstList = children.findIndex(({ type }) => type === 'list')
  const blocks = children.flatMap((node, index) => {
    if (node.type !== 'list') return parser.parseBlock(node).map((block) => ({ ...block, indent }))
    const items = parseList(node, parser, indent)
    return index > firstList ? restartNumbering(items) : items
  })
  const [first, ...rest] = blocks
  if (first && canBeItem(first) && !first.listStyleType) return { line: first, rest }
  const line: EditorBlock = { type: 'p', children: [{ text: '' }] }
  return { line, rest: blocks }
}

/** For a list directly after another one, whose numbering the editor would continue. */
export const restartNumbering = (items: EditorBlock[]): EditorBlock[] =>
  items.map((item, index) =>
    index === 0 && item.listStyleType === 'decimal' ? { ...item, listRestart: itemNumber(item) } : item,
  )
