import { when } from 'mobx'
import type { PlateEditor } from 'platejs/react'
import { type CommentMessage, type CommentThread, longestQuote } from '../../contracts/notes/comment.ts'
import type { Time } from '../../contracts/notes/note.ts'
import { startOfText } from '../../contracts/startOfText.ts'
import { avatarUrl } from '../../people/avatars/avatarUrl.ts'
import { sleep } from '../../platform/sleep.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { online } from '../../stores/state/online.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { changeMessageDraft, keepWhileSending, messageDraft } from '../../stores/unsent/messageDrafts.ts'
import { handleUnauthorized } from '../../stores/user/handleUnauthorized.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { nextAttempt } from '../../transport/attempts.ts'
import { unlessGone } from '../../transport/isNotFound.ts'
import { bodyText, readBody } from '../marks/comments/commentBody.ts'
import type { Comment, Discussion, DiscussionPersistence } from '../marks/comments/Discussion.ts'
import { DiscussionPlugin, updateDiscussions } from '../marks/comments/discussionPlugins.ts'
import { SuggestionPlugin, suggestionUserId } from '../marks/suggestions/SuggestionPlugin.ts'
import { unparsedTexts } from '../surface/longNotes/UnparsedText.ts'
import { anchorThread, isAnchored } from '../writing/commenting/threadOperations.ts'
import { newCommentForm, replyForm, waitingDraft } from './waitingWords.ts'

/**
 * Connects the comments in a note's text with the service, and puts those that are open back to their words. Without a note
 * id, for a note that is still being written, there are none. Returns a cleanup function.
 */
export function setupInlineComments(editor: PlateEditor, noteId?: string): () => void {
  const { id, name, nickname, image, token } = RootStore.Get(UserStore)
  const user = { id, name: nickname || name || 'Quenzo', avatarUrl: image ? avatarUrl(image, token) : '' }
  editor.setOptions(DiscussionPlugin, {
    currentUserId: id,
    users: id ? { [id]: user } : {},
    canPersist: noteId !== undefined,
    noteId: noteId ?? '',
    persistence: persistenceOf(editor, id, noteId),
  })
  editor.setOption(SuggestionPlugin, 'currentUserId', suggestionUserId(id))
  if (noteId === undefined) return () => {}
  const controller = new AbortController()
  loadThreads(editor, noteId, id, controller.signal).catch((error) => {
    if (controller.signal.aborted || handleUnauthorized(error)) return
    RootStore.Get(ToastPlugin).error(translations.t('comments-not-loaded'))
  })
  return () => controller.abort()
}

async function loadThreads(editor: PlateEditor, noteId: string, userId: string, signal: AbortSignal) {
  await when(() => online.value, { signal })
  const query = { noteId, scope: 'INLINE', includeResolved: false } as const
  const threads = await apiClient.comment.list.query(query)
  // The words may be in a part of a long note that is not parsed yet.
  while (!signal.aborted && unparsedTexts.get(editor)?.length) await sleep(100)
  if (signal.aborted) return
  const loaded = threads.map((thread) => toDiscussion(thread, userId))
  updateDiscussions(editor, (known) => [
    ...loaded.filter(({ id }) => !known.some((other) => other.id === id)),
    ...known,
  ])
  for (const thread of threads) if (!isAnchored(editor, thread.id)) anchorThread(editor, thread)
}

const dateOf = (time: Time) => new Date(time)

const toComment = (message: CommentMessage, discussionId: string, userId: string): Comment => ({
  id: message.id,
  contentRich: readBody(message.contentRich, message.content),
  createdAt: dateOf(message.createdAt),
  discussionId,
  isEdited: message.editedAt !== null,
  userId: message.author?.id || userId,
})

const toDiscussion = (thread: CommentThread, userId: string): Discussion => ({
  id: thread.id,
  comments: thread.messages.map((message) => toComment(message, thread.id, userId)),
  createdAt: dateOf(thread.createdAt),
  isResolved: thread.resolvedAt !== null,
  userId: thread.messages[0]?.author?.id || userId,
  documentContent: thread.anchorText ?? undefined,
})

interface Words {
  content: string
  contentRich?: unknown
  target?: string
}

/**
 * Sends a comment. Its form is empty already, and may be used for the next one meanwhile: after a failure, it gets its words
 * back.
 */
async function sendWords<Answer>(
  form: string,
  { content, contentRich, target }: Words,
  create: (id: string) => Promise<Answer>,
): Promise<Answer> {
  const field = waitingDraft(form)
  const attempt = nextAttempt(content, messageDraft(field).attempt, target)
  changeMessageDraft(field, { attempt: undefined })
  const removeStored = keepWhileSending({ field, content, contentRich, attempt })
  try {
    return await create(attempt.id)
  } catch (error) {
    changeMessageDraft(field, { attempt })
    throw error
  } finally {
    removeStored()
  }
}

/** Comments have no history: words that another device has written since are shown before they are replaced. */
async function requireSeen(
  editor: PlateEditor,
  noteId: string,
  { id, content }: { id: string; content: string },
  userId: string,
) {
  const threads = await apiClient.comment.list.query({ noteId, scope: 'INLINE', includeResolved: true })
  const find = (discussions: readonly Discussion[]) =>
    discussions.flatMap(({ comments }) => comments).find((comment) => comment.id === id)
  const latest = find(threads.map((thread) => toDiscussion(thread, userId)))
  const seen = find(editor.getOption(DiscussionPlugin, 'discussions'))
  if (!latest || !seen || [bodyText(seen.contentRich), content].includes(bodyText(latest.contentRich))) return
  updateDiscussions(editor, (discussions) =>
    discussions.map((thread) => ({
      ...thread,
      comments: thread.comments.map((comment) => (comment.id === id ? latest : comment)),
    })),
  )
  throw new Error(translations.t('comment-was-changed'))
}

const persistenceOf = (editor: PlateEditor, userId: string, noteId?: string): DiscussionPersistence => ({
  async createThread({ id, documentContent, anchor, ...message }) {
    if (noteId === undefined) throw new Error('Save the note before adding an inline comment')
    // A comment on more words could never be sent. They are found again by their beginning.
    const quote = startOfText(documentContent, longestQuote)
    const create = (messageId: string) =>
      apiClient.comment.createThread.mutate({
        ...message,
        id: messageId,
        noteId,
        scope: 'INLINE',
        anchorId: id,
        anchorText: quote,
        anchor: { version: 1, ...anchor, quote },
      })
    const words = { ...message, target: documentContent }
    // A comment of the AI is stored with the first answer, while a new comment may wait to be sent again.
    const isKnown = editor.getOption(DiscussionPlugin, 'discussions').some((thread) => thread.id === id)
    const form = anchor && !isKnown ? newCommentForm(noteId) : replyForm(noteId, id)
    const thread = await sendWords(form, words, create)
    return toDiscussion(thread, userId)
  },
  async createMessage({ discussionId, ...message }) {
    if (noteId === undefined) throw new Error('Save the note before adding an inline comment')
    const create = (id: string) =>
      apiClient.comment.createMessage.mutate({ ...message, id, threadId: discussionId })
    const answer = await sendWords(replyForm(noteId, discussionId), message, create)
    return toComment(answer, discussionId, userId)
  },
  async updateMessage({ discussionId, ...message }) {
    if (noteId !== undefined) await requireSeen(editor, noteId, message, userId)
    const answer = await apiClient.comment.updateMessage.mutate(message)
    return { ...toComment(answer, discussionId, userId), isEdited: true }
  },
  deleteMessage: ({ id }) => apiClient.comment.deleteMessage.mutate({ id }).catch(unlessGone),
  resolveThread: (id, resolved) => apiClient.comment.resolveThread.mutate({ id, resolved }),
})
