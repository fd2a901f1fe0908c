import { NodeApi, nanoid, type SlateEditor } from 'platejs'
import { translations } from '../../../texts/translations.ts'
import { unlessGone } from '../../../transport/isNotFound.ts'
import { createAnchor, findAnchor } from '../../marks/comments/commentAnchor.ts'
import { bodyText } from '../../marks/comments/commentBody.ts'
import {
  commentKeys,
  commentLeaves,
  draftKey,
  nameDraft,
  removeCommentMarks,
  setCommentMark,
  threadKey,
} from '../../marks/comments/commentMarks.ts'
import type { Comment, CommentBody, Discussion } from '../../marks/comments/Discussion.ts'
import { CommentPlugin, DiscussionPlugin, updateDiscussions } from '../../marks/comments/discussionPlugins.ts'
import { joinedText, rangeOf, rangeOfLetters } from '../../marks/comments/joinedText.ts'
import { syncSelection } from '../../surface/caret/syncSelection.ts'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'

/** How changes of a thread are stored. Those of a local one are not. */
function operationsOf(editor: SlateEditor, thread?: string) {
  const { discussions, persistence } = editor.getOptions(DiscussionPlugin)
  return discussions.some(({ id, isLocal }) => id === thread && isLocal) ? {} : persistence
}

const newId = () => nanoid(21)

/** Marks the selected text, or else the block at the caret, for a comment on it. Does nothing where there are no words. */
export function setDraft(editor: SlateEditor) {
  syncSelection(editor)
  parseWholeNote(editor)
  const selectedWords = () => {
    const [, block] = editor.api.block() ?? []
    return editor.api.isCollapsed() && block ? editor.api.range(block) : editor.selection
  }
  const words = selectedWords()
  if (!words || !editor.api.string(words).trim()) return
  removeCommentMarks(editor, [draftKey])
  // Without the marks, texts have merged, and the range may point to one that is gone.
  const at = selectedWords() ?? words
  const [start = 0] = (editor.selection ?? at).focus.path
  setCommentMark(editor, rangeOfLetters(editor, at) ?? at, draftKey)
  editor.tf.collapse({ edge: 'end' })
  editor.setOption(CommentPlugin, 'commentingBlock', [start])
  editor.setOption(CommentPlugin, 'activeId', draftKey)
}

/** Abandons a comment that is being written. */
export function removeDraft(editor: SlateEditor) {
  removeCommentMarks(editor, [draftKey])
  if (editor.getOption(CommentPlugin, 'activeId') === draftKey)
    editor.setOption(CommentPlugin, 'activeId', null)
}

/** Opens the form of a comment again that could not be sent, if its words are still there. */
export function reopenDraft(editor: SlateEditor) {
  if (draftAnchor(editor)) editor.setOption(CommentPlugin, 'activeId', draftKey)
}

/** Answers in a thread, or begins one: for a suggestion, whose id it gets, or on the words that are marked as a draft. */
export async function addComment(editor: SlateEditor, body: CommentBody, target?: string) {
  if (target === undefined) return addAnchoredThread(editor, body)
  const message = { content: bodyText(body), contentRich: body }
  const known = editor.getOption(DiscussionPlugin, 'discussions').find(({ id }) => id === target)
  if (!known) {
    const thread = { ...message, id: target, documentContent: '' }
    const created = (await operationsOf(editor).createThread?.(thread)) ?? localThread(editor, target, body)
    addThread(editor, created)
    return
  }
  if (known.isLocal && editor.getOption(DiscussionPlugin, 'canPersist')) await storeThread(editor, known)
  const { createMessage } = operationsOf(editor, target)
  const comment = createMessage
    ? await createMessage({ ...message, discussionId: target }).catch(unlessGone)
    : localComment(editor, target, body)
  // The thread was deleted on another device. The answer begins it anew, on the same words.
  if (!comment) return sendThread(editor, { ...known, comments: [localComment(editor, target, body)] })
  updateDiscussions(editor, (discussions) => [
    ...discussions.filter(({ id }) => id !== target),
    // People accept a comment of the AI by answering it.
    ...discussions.flatMap((thread) =>
      thread.id === target
        ? [{ ...thread, isResolved: false, isWaiting: false, comments: [...thread.comments, comment] }]
        : [],
    ),
  ])
}

/** Threads on their way to the service: people may answer in one meanwhile. */
const storing = new Map<string, Promise<void>>()

/** Stores a thread that the AI has begun. */
export function storeThread(editor: SlateEditor, thread: Discussion): Promise<void> {
  const stored = storing.get(thread.id) ?? sendThread(editor, thread).finally(() => storing.delete(thread.id))
  storing.set(thread.id, stored)
  return stored
}

async function sendThread(editor: SlateEditor, { id, comments, documentContent = '' }: Discussion) {
  const [first] = comments
  if (!first) return
  const anchor = anchorOf(editor, threadKey(id))
  const message = { content: bodyText(first.contentRich), contentRich: first.contentRich }
  const thread = { ...message, id, documentContent: anchor?.quote ?? documentContent, anchor }
  const created = await operationsOf(editor).createThread?.(thread)
  if (created) addThread(editor, created)
}

/** One that was sent before, without an answer, may have been loaded since. */
const addThread = (editor: SlateEditor, thread: Discussion) =>
  updateDiscussions(editor, (discussions) => [...discussions.filter(({ id }) => id !== thread.id), thread])

async function addAnchoredThread(editor: SlateEditor, body: CommentBody) {
  const draft = draftAnchor(editor)
  // The text was replaced meanwhile. The form gets its words back.
  if (!draft) throw new Error(translations.t('operation-failed'))
  const id = newId()
  const { quote } = draft
  const thread = { id, content: bodyText(body), contentRich: body, documentContent: quote, anchor: draft }
  const created = (await operationsOf(editor).createThread?.(thread)) ?? {
    ...localThread(editor, id, body),
    documentContent: quote,
  }
  addThread(editor, created)
  // The words may have changed meanwhile, or others are being commented on.
  if (draftAnchor(editor)?.quote === quote) nameDraft(editor, created.id)
  else anchorThread(editor, { id: created.id, anchorText: quote, anchor: { ...draft } })
}

const draftAnchor = (editor: SlateEditor) => anchorOf(editor, draftKey)

function anchorOf(editor: SlateEditor, key: string, { text, startOf } = joinedText(editor)) {
  const leaves = commentLeaves(editor, (text) => key in text)
  const [first] = leaves
  if (!first) return undefined
  const quote = leaves.map(([{ text }]) => text).join('')
  const start = startOf(first[1])
  return createAnchor(text, start, start + quote.length)
}

/** Marks the words of a stored thread, if the note still has them. */
export const anchorThread = (editor: SlateEditor, { id, ...place }: WordsOfThread & { id: string }) =>
  markWords(editor, place, threadKey(id))

type WordsOfThread = Parameters<typeof findAnchor>[1]

function markWords(editor: SlateEditor, place: WordsOfThread, key: string) {
  const found = findAnchor(joinedText(editor).text, place)
  const range = found && rangeOf(editor, found)
  if (range) setCommentMark(editor, range, key)
}

/** Undo and redo change the text alone: comments stay on their words, and none comes back that was resolved since. */
export function keepComments(editor: SlateEditor, replay: () => void) {
  const keys = commentKeys(editor)
  const text = keys.length > 0 ? joinedText(editor) : undefined
  const places = keys.map((key) => ({ key, anchor: anchorOf(editor, key, text) }))
  replay()
  const open = editor.getOption(DiscussionPlugin, 'discussions').filter(({ isResolved }) => !isResolved)
  const known = new Set([...keys, ...open.map(({ id }) => threadKey(id))])
  const marked = commentKeys(editor)
  removeCommentMarks(
    editor,
    marked.filter((key) => !known.has(key)),
  )
  for (const { key, anchor } of places) {
    if (anchor && !marked.includes(key))
      markWords(editor, { anchorText: anchor.quote, anchor: { ...anchor } }, key)
  }
}

const localComment = (editor: SlateEditor, discussionId: string, body: CommentBody): Comment => ({
  id: newId(),
  contentRich: body,
  createdAt: new Date(),
  discussionId,
  isEdited: false,
  userId: editor.getOption(DiscussionPlugin, 'currentUserId'),
})

/** A thread that is not stored, or not yet. */
export function localThread(editor: SlateEditor, id: string, body: CommentBody): Discussion {
  const comment = localComment(editor, id, body)
  return { id, comments: [comment], createdAt: comment.createdAt, isResolved: false, userId: comment.userId }
}

const updateComments = (editor: SlateEditor, thread: string, update: (comments: Comment[]) => Comment[]) =>
  updateDiscussions(editor, (discussions) =>
    discussions.map((other) =>
      other.id === thread ? { ...other, comments: update(other.comments) } : other,
    ),
  )

export async function editComment(editor: SlateEditor, { id, discussionId }: Comment, body: CommentBody) {
  const message = { id, discussionId, content: bodyText(body), contentRich: body }
  await operationsOf(editor, discussionId).updateMessage?.(message)
  updateComments(editor, discussionId, (comments) =>
    comments.map((comment) =>
      comment.id === id ? { ...comment, contentRich: body, isEdited: true, updatedAt: new Date() } : comment,
    ),
  )
}

/** The thread goes with its last comment. The service keeps it if it has answers from other devices. */
export async function deleteComment(editor: SlateEditor, { id, discussionId }: Comment) {
  await operationsOf(editor, discussionId).deleteMessage?.({ id, discussionId })
  updateComments(editor, discussionId, (comments) => comments.filter((comment) => comment.id !== id))
  const thread = editor.getOption(DiscussionPlugin, 'discussions').find((other) => other.id === discussionId)
  if (thread && thread.comments.length > 0) return
  removeCommentMarks(editor, [threadKey(discussionId)])
  updateDiscussions(editor, (discussions) => discussions.filter((other) => other.id !== discussionId))
}

/** Hides a thread. Returns a function that brings it back to its words. */
export async function resolveThread(editor: SlateEditor, { id }: Discussion): Promise<() => Promise<void>> {
  const anchor = anchorOf(editor, threadKey(id))
  const change = async (isResolved: boolean) => {
    // Without its words, the card would move to the first line until the service has answered.
    await operationsOf(editor, id).resolveThread?.(id, isResolved)
    if (isResolved) removeCommentMarks(editor, [threadKey(id)])
    else if (anchor) anchorThread(editor, { id, anchorText: anchor.quote, anchor: { ...anchor } })
    // Its card would open by itself when it comes back.
    if (editor.getOption(CommentPlugin, 'activeId') === id) editor.setOption(CommentPlugin, 'activeId', null)
    updateDiscussions(editor, (discussions) =>
      discussions.map((other) => (other.id === id ? { ...other, isResolved, isWaiting: false } : other)),
    )
  }
  await change(true)
  return () => change(false)
}

/** Whether any text carries the mark of a thread. */
export const isAnchored = (editor: SlateEditor, id: string) =>
  commentLeaves(editor, (text) => threadKey(id) in text).length > 0

/** The text at the caret. */
export function textAtCaret(editor: SlateEditor) {
  const { selection } = editor
  return selection ? NodeApi.get(editor, selection.anchor.path) : undefined
}
