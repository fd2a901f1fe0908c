import { type Descendant, ElementApi, type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import type { EditorBlock } from '../../document/document.ts'
import { isBlock, isText } from '../../document/nodeKinds.ts'
import { siblingsOf } from '../../document/siblings.ts'
import { isLine } from '../../marks/suggestions/resolveSuggestions.ts'
import { selectBlocks } from '../../surface/blockSelection.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { copiesOf } from '../../tools/blocks/blockCommands.ts'
import { focusBlockSelection } from '../../tools/blocks/focusBlockSelection.ts'
import { withoutDiscussions } from '../../writing/saving/withoutDiscussions.ts'
import { findBlock, findUnchanged } from '../answer/findBlock.ts'
import { findWords } from '../answer/findWords.ts'
import { rewriteNodes } from '../answer/rewriteNodes.ts'
import { acceptAnswer, hasWaitingAnswer, isWaiting, withAnswer } from '../answer/waitingAnswer.ts'
import { AiChatPlugin, isShownInMenu } from '../chat/AiChatPlugin.ts'
import { hasEditsSinceCommand } from '../chat/editsSinceCommand.ts'
import { hideAi } from '../chat/openAi.ts'
import { releaseWrittenBlock } from '../chat/writtenBlock.ts'
import type { AiActionContext } from './AiAction.ts'

type Place = Pick<AiActionContext, 'editor' | 'aiEditor'>

/** Makes an answer a part of the note. The caret goes there, unless somebody has gone on writing elsewhere. */
export function acceptAi({ editor, aiEditor }: Place) {
  if (!isShownInMenu(editor.getOptions(AiChatPlugin))) {
    if (!hasWaitingAnswer(editor)) return
    // The answer's blocks would join the block that the menu has selected, and the next key would replace all of them.
    releaseWrittenBlock(editor)
    acceptAnswer(editor)
    hideAi(editor)
    return
  }
  const isWritingElsewhere = hasEditsSinceCommand(editor)
  const caret = isWritingElsewhere && editor.selection ? editor.api.rangeRef(editor.selection) : undefined
  acceptShownInMenu({ editor, aiEditor })
  const range = caret?.unref()
  if (!range) return
  selectBlocks(editor, [])
  editor.tf.select(range)
  focusNow(editor)
}

/** Puts an answer in the place of what it was asked about. */
function acceptShownInMenu({ editor, aiEditor }: Place) {
  const { chatNodes, chatSelection } = editor.getOptions(AiChatPlugin)
  const blocks = blocksOf(aiEditor)
  if (blocks.length === 0) return
  hideAi(editor)
  const [node, another] = chatNodes
  const isWhole = chatNodes.every((read) => findUnchanged(editor, read))
  const words = node && !another && !isWhole && chatSelection && findWords(editor, node, chatSelection)
  if (words) {
    editor.tf.select(words)
    editor.tf.withNewBatch(() => editor.tf.insertFragment(blocks))
  } else if (node && isWhole && !isCell(node)) {
    const [first, ...rest] = blocks
    const [only] = withoutDiscussions(chatNodes)
    const answer = first && only && !another ? [likeBlock(first, only), ...rest] : blocks
    rewriteNodes(editor, chatNodes, null)(answer, false)
    acceptAnswer(editor)
    // What it was about may be gone by now.
  } else insertBehind(editor, pathsOf(editor, chatNodes), blocks)
}

/** Puts an answer behind what it was asked about, which stays as it was. */
export function insertAiBelow({ editor, aiEditor }: Place) {
  const options = editor.getOptions(AiChatPlugin)
  const { chatNodes } = options
  const isAnswer = isShownInMenu(options)
  const paths = pathsOf(editor, chatNodes)
  const copies = isAnswer ? blocksOf(aiEditor) : changedBlocks(editor, paths)
  if (copies.length === 0) return
  hideAi(editor, { focus: false })
  insertBehind(editor, pathsOf(editor, chatNodes), copies)
}

/** A paragraph becomes the heading or list item whose place it takes, with the marks at its beginning. */
function likeBlock(paragraph: EditorBlock, block: Descendant): EditorBlock {
  if (paragraph.type !== 'p' || paragraph.listStyleType || !ElementApi.isElement(block) || !isLine(block)) {
    return paragraph
  }
  const { text: _, ...marks } = block.children.find(isText) ?? { text: '' }
  const children = paragraph.children.map((child) => (isText(child) ? { ...marks, ...child } : child))
  const like = { ...block, children }
  return isBlock(like) ? like : paragraph
}

const blocksOf = (aiEditor: SlateEditor | null) => (aiEditor?.children ?? []).filter(isBlock)

const isCell = (node?: Descendant) => ElementApi.isElement(node) && /^t[dh]$/.test(node.type)

/** Where the blocks stand that a command works on. Cells belong to their table. */
const pathsOf = (editor: SlateEditor, nodes: readonly Descendant[]): Path[] =>
  nodes.flatMap((node) => {
    const [, path] = findBlock(editor, node.id) ?? []
    return path ? [isCell(node) ? path.slice(0, -2) : path] : []
  })

/** The blocks at some places, as they would be with the answer, and those that it adds. */
function changedBlocks(editor: SlateEditor, paths: readonly Path[]): TElement[] {
  const [first] = paths
  if (!first) return []
  const chosen = new Set(paths.map((path) => path.at(-1)))
  const shown = siblingsOf(editor, first).filter((block, index) => chosen.has(index) || isWaiting(block))
  return withAnswer(shown).filter(isBlock)
}

/** Inserts copies of some blocks as one step of undo, and selects them. The next keys are about these. */
function insertBehind(editor: SlateEditor, paths: readonly Path[], blocks: TElement[]) {
  const last = paths.at(-1)
  const copies = copiesOf(blocks)
  editor.tf.withNewBatch(() =>
    editor.tf.insertNodes(copies, { at: last ? PathApi.next(last) : [editor.children.length] }),
  )
  selectBlocks(
    editor,
    copies.map(({ id }) => String(id)),
  )
  focusBlockSelection(editor)
}
