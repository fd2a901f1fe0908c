import type { List, ListItem, RootContent } from 'mdast'
import type { EditorBlock, Heading, ListProperties, Media, Paragraph } from '../../document.ts'

type ReadBlocks = (nodes: RootContent[]) => EditorBlock[]

const isLine = (block: EditorBlock): block is Paragraph | Heading | (Media & { type: 'img' }) =>
  block.type === 'img' || /^(?:p|h[1-6])$/.test(block.type)

/** The first block of an item, which carries its mark. A quote or a table can't, so an empty line does. */
function readFirst(first: RootContent | undefined, readBlocks: ReadBlocks): [EditorBlock[], EditorBlock[]] {
  const blocks = first && first.type !== 'list' ? readBlocks([first]) : []
  if (blocks.length > 0 && blocks.every(isLine)) {
    return [blocks.map((block) => (block.type === 'img' ? block : { ...block, type: 'p' as const })), []]
  }
  return [[{ type: 'p', children: [{ text: '' }] }], blocks]
}

/** A list is a row of paragraphs that know how deep they stand in and what mark they have. */
export function readList(list: List, readBlocks: ReadBlocks, indent = 1): EditorBlock[] {
  const start = list.start ?? 1
  let listStyleType = list.ordered ? 'decimal' : 'disc'

  const readItem = ({ checked, children: [first, ...rest] }: ListItem, index: number): EditorBlock[] => {
    if (typeof checked === 'boolean') listStyleType = 'todo'
    const [lines, others] = readFirst(first, readBlocks)
    const properties: ListProperties = {
      indent,
      listStyleType,
      ...(typeof checked === 'boolean' && { checked }),
      ...(list.ordered && { listStart: start + index }),
    }
    const restart = list.ordered && index === 0 && start > 1 ? { listRestartPolite: start } : {}
    const deeper = (blocks: EditorBlock[]) => blocks.map((block) => ({ ...block, indent: indent + 1 }))
    return [
      ...lines.map((block, line) => ({ ...block, ...properties, ...(line === 0 && restart) })),
      ...deeper(others),
      ...[...(first?.type === 'list' ? [first] : []), ...rest].flatMap((node) =>
        node.type === 'list' ? readList(node, readBlocks, indent + 1) : deeper(readBlocks([node])),
      ),
    ]
  }

  return list.children.flatMap(readItem)
}
