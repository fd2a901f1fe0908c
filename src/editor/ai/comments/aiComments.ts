import { ElementApi, NodeApi, nanoid, RangeApi, type SlateEditor, type TRange } from 'platejs'
import type { AiPassageComment } from '../../../contracts/ai/editorCommand.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { bodyText } from '../../marks/comments/commentBody.ts'
import {
  removeCommentMarks,
  setCommentMark,
  threadKey,
  transientKey,
} from '../../marks/comments/commentMarks.ts'
import type { Discussion } from '../../marks/comments/Discussion.ts'
import { DiscussionPlugin, updateDiscussions } from '../../marks/comments/discussionPlugins.ts'
import { findSimilar } from '../../marks/comments/findSimilar.ts'
import { joinedText, rangeOf } from '../../marks/comments/joinedText.ts'
import { localThread, storeThread } from '../../writing/commenting/threadOperations.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'

/** Shows what the AI says about a passage. Nothing is stored before it is accepted. */
export function addAiComment(editor: SlateEditor, { blockId, content, comment }: AiPassageComment) {
  const lines = parseNote(content).map((block) => NodeApi.string(block))
  const range = passageRange(editor, blockId, lines)
  if (!range) {
    console.warn('No range found for AI comment')
    return
  }
  const id = nanoid(21)
  const thread = localThread(editor, id, [{ type: 'p', children: [{ text: comment }] }])
  const documentContent = lines.join('\n')
  const discussion = { ...thread, documentContent, isLocal: true, isWaiting: true }
  updateDiscussions(editor, (discussions) => [...discussions, discussion])
  setCommentMark(editor, range, threadKey(id), transientKey)
}

/**
 * Keeps the comments that wait for a decision. In a note that is still being written, they end with its editor. Those that could
 * not be stored wait again.
 */
export async function acceptAiComments(editor: SlateEditor) {
  const { discussions, canPersist } = editor.getOptions(DiscussionPlugin)
  const accepted = discussions.filter(({ isWaiting }) => isWaiting)
  setWaiting(editor, accepted, false)
  removeCommentMarks(editor, [transientKey])
  if (!canPersist) return
  const results = await Promise.allSettled(accepted.map((thread) => storeThread(editor, thread)))
  const failure = results.find((result) => result.status === 'rejected')
  if (!failure) return
  const { open, toolName } = editor.getOptions(AiChatPlugin)
  // Another command that is open would drop them at its end.
  if (!open && !toolName) {
    const failed = accepted.filter((_, index) => results[index]?.status === 'rejected')
    setWaiting(editor, failed, true)
    editor.setOption(AiChatPlugin, 'toolName', 'comment')
  }
  throw failure.reason
}

export const hasWaitingComments = (editor: SlateEditor): boolean =>
  editor.getOption(DiscussionPlugin, 'discussions').some(({ isWaiting }) => isWaiting)

/** What waits for a decision, with the words that it is about. */
export const waitingComments = (editor: SlateEditor): string =>
  editor
    .getOption(DiscussionPlugin, 'discussions')
    .filter(({ isWaiting }) => isWaiting)
    .map(({ documentContent, comments }) =>
      [documentContent, ...comments.map(({ contentRich }) => bodyText(contentRich))].join('\n'),
    )
    .join('\n\n')

function setWaiting(editor: SlateEditor, threads: Discussion[], isWaiting: boolean) {
  const ids = new Set(threads.map(({ id }) => id))
  updateDiscussions(editor, (discussions) =>
    discussions.map((thread) => (ids.has(thread.id) ? { ...thread, isWaiting } : thread)),
  )
}

/** Drops the comments that wait for a decision. All others on the same words stay. */
export function rejectAiComments(editor: SlateEditor) {
  const waiting = editor.getOption(DiscussionPlugin, 'discussions').filter(({ isWaiting }) => isWaiting)
  if (waiting.length === 0) return
  updateDiscussions(editor, (discussions) => discussions.filter(({ isWaiting }) => !isWaiting))
  removeCommentMarks(editor, [transientKey, ...waiting.map(({ id }) => threadKey(id))])
}

/** Where a passage stands that begins in a block. Each further line of it belongs to the next top-level block. */
function passageRange(editor: SlateEditor, blockId: string, lines: readonly string[]): TRange | undefined {
  const [, path] = Array.from(NodeApi.elements(editor)).find(([{ id }]) => id === blockId) ?? []
  if (!path) return undefined
  const { startOf } = joinedText(editor)
  // The same words may stand before those that the comment was asked for.
  const asked = editor.getOption(AiChatPlugin, 'chatSelection')
  const from = asked ? RangeApi.start(asked) : undefined
  const earliest = from ? startOf(from.path) + from.offset : 0
  const matches = lines.flatMap((line, index) => {
    const at = index === 0 ? path : [(path[0] ?? 0) + index]
    const block = editor.api.node(at)?.[0]
    const first = editor.api.first(at)
    if (!ElementApi.isElement(block) || !first) return []
    const text = NodeApi.string(block)
    const start = startOf(first[1])
    const skipped = text.includes(line, earliest - start) ? Math.max(0, earliest - start) : 0
    const match = findSimilar(text.slice(skipped), line)
    return match ? [{ start: start + skipped + match.start, end: start + skipped + match.end }] : []
  })
  const [first, last] = [matches.at(0), matches.at(-1)]
  return first && last && rangeOf(editor, { start: first.start, end: last.end })
}
