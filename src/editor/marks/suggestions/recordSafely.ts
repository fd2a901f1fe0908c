import { type Descendant, ElementApi, NodeApi, type Path, PathApi, type Point, type TElement } from 'platejs'
import { isBlock, isText } from '../../document/nodeKinds.ts'
import { isAddedLine } from '../../document/trailingLine.ts'
import type { NewSuggestion } from './ChangeMarker.ts'
import { recordEdit } from './recordEdit.ts'
import { isLine, resolveBlocks } from './resolveSuggestions.ts'
import { isRemovedInline, type SuggestionData } from './suggestionData.ts'

type Recording = Parameters<typeof recordEdit>

/**
 * Records an edit as closely as it can, and checks that no word would be lost: accepted, the blocks must have the text after
 * the edit, and rejected the one before it. Otherwise the old blocks are removed as a whole, and the new ones inserted.
 */
export function recordSafely(...[before, after, fresh, places]: Recording): ReturnType<typeof recordEdit> {
  const recorded = recordEdit(before, after, fresh, places)
  const [accepted, expected] = [textWhen('accept', recorded.blocks), textWhen('accept', after)]
  // The kind of a line changes at once. But a deleted line must come back as what it was.
  const lineOf = hasAsManyLines(before, after) ? textOf : (line: TElement) => kindOf(line) + textOf(line)
  const [rejected, original] = [
    textWhen('reject', recorded.blocks, lineOf),
    textWhen('reject', before, lineOf),
  ]
  if (accepted === expected && rejected === original) return recorded
  const removed = withoutNewLine(before).map((block) => suggest(block, 'remove', fresh))
  const inserted = resolveAll('accept', after).map((block) =>
    isAddedLine(block) ? block : suggest(block, 'insert', fresh),
  )
  const blocks = [...removed, ...inserted]
  const points = places?.points.map(({ path: [index = 0, ...path], offset }) => {
    // Texts may have been joined, so the caret is found by the letters before it.
    const length = after[index] ? textBefore(after[index], path) + offset : 0
    const at = index + blocks.length - after.length
    const point = blocks[at] && pointBehind(blocks[at], length)
    return point ? { ...point, path: [at, ...point.path] } : endOf(blocks)
  })
  return { blocks, points: points ?? [] }
}

const childrenOf = (node: Descendant): Descendant[] => (ElementApi.isElement(node) ? node.children : [])

/** How many letters of a block are before one of its texts, without removed ones. */
function textBefore(block: Descendant, path: Path): number {
  const texts = ElementApi.isElement(block) ? [...NodeApi.texts(block)] : []
  const before = texts.filter(([text, other]) => PathApi.isBefore(other, path) && !isRemovedInline(text))
  return before.reduce((length, [{ text }]) => length + text.length, 0)
}

function pointBehind(block: TElement, length: number): Point | undefined {
  let rest = length
  for (const [{ text }, path] of NodeApi.texts(block)) {
    if (rest <= text.length) return { path, offset: rest }
    rest -= text.length
  }
  return undefined
}

function endOf(nodes: Descendant[]): Point {
  const last = nodes.at(-1)
  if (!last || isText(last)) return { path: [nodes.length - 1], offset: last?.text.length ?? 0 }
  const { path, offset } = endOf(childrenOf(last))
  return { path: [nodes.length - 1, ...path], offset }
}

const resolveAll = (decision: 'accept' | 'reject', blocks: Descendant[]) =>
  resolveBlocks(blocks, () => decision).filter(isBlock)

const suggest = (block: TElement, type: SuggestionData['type'], fresh: NewSuggestion): TElement => ({
  ...block,
  suggestion: { ...fresh, type } satisfies SuggestionData,
})

/** Shows whether the last line would go on in the next one. */
const nextLine: TElement = { type: 'p', children: [{ text: '\0' }] }

/** Some blocks without their suggestions. An empty last line that was only suggested is none of them. */
function withoutNewLine(blocks: Descendant[]): TElement[] {
  const rejected = resolveAll('reject', [...blocks, nextLine])
  const last = rejected.pop()
  return last && textOf(last) === textOf(nextLine) ? rejected : resolveAll('reject', blocks)
}

const kindOf = ({ type, listStyleType = '', indent = '' }: TElement) => `${type} ${listStyleType} ${indent} `

const hasAsManyLines = (...states: [Descendant[], Descendant[]]) => {
  const [before, after] = states.map((blocks) => resolveAll('accept', blocks).filter(isWritten).length)
  return before === after
}

/** Whether it is no line that only the editor has added. */
const isWritten = (block: TElement) => !isAddedLine(block)

const textWhen = (
  decision: 'accept' | 'reject',
  blocks: Descendant[],
  lineOf: (line: TElement) => string = textOf,
) =>
  resolveAll(decision, [...blocks, nextLine])
    .filter(isWritten)
    .map(lineOf)
    .join('\n')

function textOf(node: Descendant): string {
  if (isText(node)) return node.text
  const children = childrenOf(node)
  if (!isBlock(node)) return node.type === 'a' ? children.map(textOf).join('') : `\0${node.type}\0`
  if (isLine(node)) return children.map(textOf).join('')
  return children.some(isBlock) ? children.map(textOf).join('\n') : `\0${node.type} ${NodeApi.string(node)}`
}
