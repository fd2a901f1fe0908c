import type { Descendant } from 'platejs'
import { hasComments } from '../../marks/comments/commentMarks.ts'
import { withoutComments } from '../../marks/comments/withoutComments.ts'
import { asStored, resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'

/** By block, since the serializer recognizes unchanged blocks by their identity. */
const known = new WeakMap<Descendant, Descendant>()

/**
 * The document as it is stored: without the marks of comments, which would split its words, and with open suggestions
 * accepted, except an answer that waits for its review. Blocks without any are returned as they are.
 */
export const withoutDiscussions = (blocks: Descendant[]): Descendant[] =>
  resolveBlocks(blocks, asStored).map((block) => {
    if (!hasComments(block)) return block
    const result = known.get(block) ?? withoutComments(block)
    known.set(block, result)
    return result
  })
