import { reaction, when } from 'mobx'
import { apiClient } from '../../transport/apiClient.ts'
import { event } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { changeMessageDraft, messageDraft, messageDrafts, type SentQuestion } from '../notes/messageDrafts.ts'
import type { OpenConversation } from './OpenConversation.ts'

interface Composer {
  input: string
  /** The conversations that this page holds. */
  readonly conversations: Iterable<OpenConversation>
}

interface Kept {
  questions: SentQuestion[]
  content: string
}

const join = (...texts: (string | undefined)[]) => texts.filter(Boolean).join('\n')
const textOf = (questions: readonly SentQuestion[]) => join(...questions.map(({ content }) => content))

/** The questions that may not have arrived, by conversation. Those without an id share an entry. */
function unsentQuestions(conversations: Iterable<OpenConversation>): Map<string, Kept> {
  const kept = new Map<string, Kept>()
  for (const { id, sentQuestions, unsentText } of conversations) {
    const { questions = [], content } = kept.get(id) ?? {}
    kept.set(id, { questions: [...questions, ...sentQuestions], content: join(content, unsentText) })
  }
  return kept
}

const composerField = 'assistant'
const fieldOf = (conversationId: string) => `question ${conversationId}`

/**
 * Stores questions on the device until the service has them. After a reload they are in the composer again, those of another
 * conversation as soon as it is opened. Call it before the store listens to the end of the session, which empties it.
 */
export function keepQuestions(store: Composer) {
  let stops: (() => void)[] = []
  const stop = () => {
    for (const end of stops) end()
  }

  /** Puts stored questions into the composer, but for those that show in their conversation. */
  function restore(conversationId: string) {
    const { questions = [], content } = messageDraft(fieldOf(conversationId))
    const shown = new Set([...store.conversations].flatMap(({ messages }) => messages.map(({ id }) => id)))
    const missing = questions.filter(({ id }) => !shown.has(id))
    store.input = join(textOf(missing), content, store.input)
    if (!conversationId && missing.length > 0) void removeArrived(store, missing)
  }

  function start() {
    stop()
    messageDrafts.refresh()
    store.input = join(messageDraft(composerField).content, store.input)
    /** The conversations whose stored questions are in the composer, or were asked on this page. */
    const known = new Set<string>()
    const keep = (kept: Map<string, Kept>, before?: Map<string, Kept>) => {
      for (const id of new Set([...kept.keys(), ...(before?.keys() ?? [])])) {
        if (!known.has(id)) restore(id)
        known.add(id)
        changeMessageDraft(fieldOf(id), kept.get(id) ?? { questions: [], content: '' })
      }
    }
    stops = [
      reaction(
        () => store.input,
        (content) => changeMessageDraft(composerField, { content }),
      ),
      reaction(() => unsentQuestions(store.conversations), keep, { fireImmediately: true }),
    ]
  }

  when(() => pageUser.get() !== '', start)
  event.on('user:signout', stop)
  event.on('user:token', (data) => data && pageUser.get() && start())
}

/** Removes restored questions from the composer if they have begun a conversation whose name this device never learned. */
async function removeArrived(store: Composer, questions: readonly SentQuestion[]) {
  // Offline, they stay: nobody knows whether they have arrived.
  const arrived = await findArrived(questions).catch(() => new Set<string>())
  const restored = textOf(questions)
  // The user may have changed them meanwhile.
  if (arrived.size === 0 || !store.input.startsWith(restored)) return
  const rest = store.input.slice(restored.length).replace(/^\n/, '')
  store.input = join(textOf(questions.filter(({ id }) => !arrived.has(id))), rest)
}

/** Milliseconds by which the clocks of device and service may differ. */
const clockTolerance = 5 * 60 * 1000

/** Returns the ids of all messages in the conversations that began when one of the questions was sent. */
async function findArrived(questions: readonly SentQuestion[]): Promise<Set<string>> {
  const conversations = await apiClient.conversation.list.query()
  const possible = conversations.filter(({ createdAt }) =>
    questions.some(({ sentAt }) => Math.abs(new Date(createdAt).getTime() - sentAt) < clockTolerance),
  )
  const found = await Promise.all(possible.map(({ id }) => apiClient.conversation.get.query({ id })))
  return new Set(found.flatMap(({ messages }) => messages.map(({ id }) => id)))
}
