import { type Descendant, ElementApi, nanoid, type TElement } from 'platejs'
import type { EditorBlock } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { layoutOfTable, withTableLayout } from '../../markdown/tableLayout.ts'
import type { NewSuggestion } from '../../marks/suggestions/ChangeMarker.ts'
import { recordEdit } from '../../marks/suggestions/recordEdit.ts'
import { isLine, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import type { SuggestionData } from '../../marks/suggestions/suggestionData.ts'

/**
 * Shows word by word what an answer makes of a block. Accepted, the result is the answer, and rejected it is the block. A
 * growing answer leaves the words that it has not reached.
 */
export function suggestRewrite(
  block: EditorBlock,
  plainAnswer: EditorBlock,
  { userId, isGrowing = false }: { userId: string; isGrowing?: boolean },
): EditorBlock[] {
  // Half a table or quote can't be compared with a whole one.
  if (isGrowing && !(isLine(block) && isLine(plainAnswer))) return [block]
  const answer = withLooks(block, plainAnswer)
  const fresh: NewSuggestion = {
    id: nanoid(),
    createdAt: Date.now(),
    userId,
    answer: isGrowing ? 'growing' : 'finished',
  }
  const rewritten = adopt(block, answer)
  // Even an empty line may have marks, for what is typed there next, and older steps of undo expect them.
  if (isSameText([block], [rewritten])) return [block]
  const blocks = recordEdit([block], [rewritten], fresh).blocks.filter(isBlock)
  const isExact =
    isSameText(resolveAll(blocks, 'reject'), [block]) &&
    (isGrowing || isSameText(resolveAll(blocks, 'accept'), [rewritten]))
  if (isExact) return blocks
  return isGrowing ? [block] : [suggestWhole(block, 'remove', fresh), suggestWhole(answer, 'insert', fresh)]
}

/** Models neither read nor write how a table looks. */
const withLooks = (old: EditorBlock, answer: EditorBlock) =>
  old.type === 'table' && answer.type === 'table' ? withTableLayout(answer, layoutOfTable(old)) : answer

/** A block that is inserted or removed as a whole. */
export const suggestWhole = <Block extends TElement>(
  block: Block,
  type: SuggestionData['type'],
  { id, createdAt, userId }: NewSuggestion,
): Block => ({
  ...block,
  suggestion: { id, createdAt, userId, type } satisfies SuggestionData,
  suggestionTransient: true,
})

/**
 * An answer with what its text does not say of a line of the same kind, such as its alignment. Boxes are compared only if
 * they have the same ids.
 */
function adopt<Block extends TElement>(old: TElement, answer: Block): Block {
  if (old.type !== answer.type) return answer
  if (isLine(answer)) return { ...old, ...answer }
  const children = answer.children.map((child, index): Descendant => {
    const before = old.children[index]
    return ElementApi.isElement(child) && ElementApi.isElement(before) ? adopt(before, child) : child
  })
  return { ...answer, id: old.id, children }
}

const resolveAll = (blocks: EditorBlock[], decision: 'accept' | 'reject') =>
  resolveBlocks(blocks, () => decision).filter(isBlock)

const isSameText = (one: EditorBlock[], other: EditorBlock[]) =>
  serializeMarkdown(one) === serializeMarkdown(other)
