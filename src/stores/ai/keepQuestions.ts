import { reaction, when } from 'mobx'
import { hasLines } from '../../platform/hasLines.ts'
import { keepTrying } from '../../platform/keepTrying.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { event } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import type { StorageState } from '../state/StorageState.ts'
import {
  type Attached,
  changeMessageDraft,
  type MessageDraft,
  messageDraft,
  messageDrafts,
  type SentQuestion,
} from '../unsent/messageDrafts.ts'
import { attachedTo, picturesOf, unreadPictures } from '../unsent/questionPictures.ts'
import type { ReferencedNote } from './buildReferenceNotesPrompt.ts'
import type { PendingChatImage } from './ComposerInputs.ts'
import type { OpenConversation } from './OpenConversation.ts'
import { withoutRepeated } from './Question.ts'

interface Composer {
  input: string
  referencesNotes: ReferencedNote[]
  pendingChatImages: PendingChatImage[]
  readonly selectedAgentRuntime: StorageState<string>
  remoteAgentDeviceId: string
  /** The conversations that this page holds. */
  readonly conversations: Iterable<OpenConversation>
}

interface Kept extends Required<Attached> {
  questions: SentQuestion[]
  content: string
}

const nothing: Kept = { questions: [], content: '', pictures: [], notes: [] }

const join = (...texts: (string | undefined)[]) => texts.filter(Boolean).join('\n')

const withoutLines = (text: string, lines: string) => `\n${text}\n`.replace(`\n${lines}\n`, '\n').slice(1, -1)

/** The questions that may not have arrived, by conversation. Those without an id share an entry. */
function unsentQuestions(conversations: Iterable<OpenConversation>): Map<string, Kept> {
  const kept = new Map<string, Kept>()
  for (const { id, sentQuestions, unsentText, messages, returned, asking, waiting } of conversations) {
    const { questions, content, pictures, notes } = kept.get(id) ?? nothing
    const sent = sentQuestions.map((question) => ({
      ...question,
      ...attachedTo(messages.find((message) => message.id === question.id)?.extras),
    }))
    const unsent = attachedTo(returned, asking, waiting)
    kept.set(id, {
      questions: [...questions, ...sent],
      content: join(content, unsentText),
      pictures: [...pictures, ...unsent.pictures],
      notes: [...notes, ...unsent.notes],
    })
  }
  return kept
}

const composerField = 'assistant'
const fieldPrefix = 'question '
const fieldOf = (conversationId: string) => `${fieldPrefix}${conversationId}`

/** What a closed window had in one of the fields, if it came after this one's own words were read. */
const lateDraft = (names: readonly string[]) =>
  messageDrafts.list.find(({ id, field }) => names.includes(field) && id !== messageDraft(field).id)

/** The ids of the conversations for which this window has stored questions. */
const storedConversations = () =>
  messageDrafts.list
    .filter(({ field }) => field.startsWith(fieldPrefix))
    .map(({ field }) => field.slice(fieldPrefix.length))
    .filter(Boolean)

/**
 * Stores questions on the device until the service has them. After a reload they are in the composer again, those of another
 * conversation as soon as it is opened, or known to be deleted. Call it before the store listens to the end of the session, which empties it.
 */
export function keepQuestions(store: Composer) {
  let stops: (() => void)[] = []
  /** The questions in the composer that the service may have. */
  let uncertain: SentQuestion[] = []

  function stop() {
    for (const end of stops) end()
    stops = []
    uncertain = []
  }

  function keepInput() {
    const { input: content, pendingChatImages: images, referencesNotes: notes } = store
    const failed = [...store.conversations].flatMap(({ failedQuestion }) => failedQuestion ?? [])
    const known = uncertain.filter(({ id }) => !failed.some((question) => question.id === id))
    // Those that were sent again, or changed, are other questions now.
    uncertain = [...known, ...failed].filter((question) => hasLines(content, question.content))
    const answerer = { runtime: store.selectedAgentRuntime.value, deviceId: store.remoteAgentDeviceId }
    const extras = attachedTo({ images, notes })
    // Once their question is sent, nobody misses them.
    const pictures = content ? [...extras.pictures, ...unreadPictures] : extras.pictures
    changeMessageDraft(composerField, { content, questions: uncertain, answerer, ...extras, pictures })
  }

  /** Puts questions into the composer, before what it has. */
  function putBack(questions: readonly (SentQuestion | MessageDraft)[]) {
    store.input = join(...questions.map(({ content }) => content), store.input)
    store.pendingChatImages = [...questions.flatMap(picturesOf), ...store.pendingChatImages]
    const notes = questions.flatMap((question) => question.notes ?? [])
    store.referencesNotes = withoutRepeated([...notes, ...store.referencesNotes])
  }

  /** Removes questions from the composer that have arrived. They stay until the service can be asked. */
  async function removeArrived() {
    const questions = uncertain
    const arrived = await keepTrying(async () =>
      uncertain.length > 0 ? findArrived(questions) : new Set<string>(),
    )
    // The session has ended, and what is stored must stay, or people have written something else.
    if (uncertain.length === 0) return
    const answered = uncertain.filter(({ id }) => arrived.has(id))
    const urls = answered.flatMap(picturesOf).map(({ url }) => url)
    const noteIds = answered.flatMap(({ notes = [] }) => notes).map(({ id }) => id)
    uncertain = uncertain.filter((question) => !questions.includes(question))
    store.input = answered.reduce((text, { content }) => withoutLines(text, content), store.input)
    store.pendingChatImages = store.pendingChatImages.filter(({ url }) => !urls.includes(url))
    store.referencesNotes = store.referencesNotes.filter(({ id }) => !noteIds.includes(id))
    keepInput()
  }

  /** Those that no conversation shows, or has replaced by other words. */
  function withoutShown(questions: readonly SentQuestion[]) {
    const known = new Set(
      [...store.conversations].flatMap(({ messages, replaces }) => [
        ...messages.map(({ id }) => id),
        ...replaces,
      ]),
    )
    return questions.filter(({ id }) => !known.has(id))
  }

  /** Those of a conversation that was left before it had a name return to the composer. */
  function addReturned(asked: readonly SentQuestion[]) {
    const returned = withoutShown(asked)
    uncertain = [...uncertain, ...returned]
    if (returned.length > 0) void removeArrived()
  }

  /** Puts stored questions into the composer, but for those that show in their conversation. */
  function restore(conversationId: string) {
    const draft = messageDraft(fieldOf(conversationId))
    const missing = withoutShown(draft.questions ?? [])
    // This device never learned the name of their conversation.
    if (!conversationId) uncertain = [...uncertain, ...missing]
    putBack([...missing, draft])
    if (!conversationId && missing.length > 0) void removeArrived()
  }

  function addLate(draft?: MessageDraft) {
    if (!draft) return
    const { id, field, questions = [] } = draft
    messageDrafts.save(messageDrafts.list.filter((other) => other.id !== id))
    uncertain = [...uncertain, ...questions]
    // The composer's own text has its questions already.
    const missing = field === composerField ? [] : withoutShown(questions)
    putBack([...missing, draft])
    if (questions.length > 0) void removeArrived()
  }

  function start() {
    stop()
    messageDrafts.refresh()
    const draft = messageDraft(composerField)
    const { content, questions = [], answerer } = draft
    uncertain = questions
    if (content && answerer && answerer.runtime !== 'cloud') {
      store.selectedAgentRuntime.save(answerer.runtime)
      store.remoteAgentDeviceId = answerer.deviceId
    }
    putBack([draft])
    /** The conversations whose stored questions are in the composer, or were asked on this page. */
    const known = new Set<string>()
    const keep = (kept: Map<string, Kept>, before?: Map<string, Kept>) => {
      addReturned(before?.get('')?.questions ?? [])
      for (const id of new Set([...kept.keys(), ...(before?.keys() ?? [])])) {
        if (!known.has(id)) restore(id)
        known.add(id)
        changeMessageDraft(fieldOf(id), kept.get(id) ?? nothing)
      }
    }
    const started = [
      reaction(
        () => [store.input, store.selectedAgentRuntime.value, store.pendingChatImages, store.referencesNotes],
        keepInput,
      ),
      reaction(() => unsentQuestions(store.conversations), keep, { fireImmediately: true }),
      reaction(
        () =>
          lateDraft([composerField, fieldOf(''), ...[...store.conversations].map(({ id }) => fieldOf(id))]),
        addLate,
      ),
    ]
    stops = started
    if (questions.length > 0) void removeArrived()
    void findDeleted(storedConversations()).then((deleted) => {
      // The session may have ended, and what is stored must stay.
      if (stops !== started) return
      for (const id of deleted) if (!known.has(id)) keep(new Map([[id, nothing]]))
    })
  }

  when(() => pageUser.get() !== '', start)
  event.on('user:signout', stop)
  event.on('user:token', (data) => data && pageUser.get() && start())
}

/** Returns those of the conversations that nobody can open any more, as soon as the service can be asked. */
async function findDeleted(ids: readonly string[]): Promise<string[]> {
  if (ids.length === 0) return []
  const listed = await keepTrying(() => apiClient.conversation.list.query())
  return ids.filter((id) => !listed.some((conversation) => conversation.id === id))
}

/** Milliseconds by which the clocks of device and service may differ: people also set the wrong hour, or the wrong time zone. */
const clockTolerance = 24 * 60 * 60 * 1000

/** Returns the ids of all messages in the conversations that may have one of the questions. */
async function findArrived(questions: readonly SentQuestion[]): Promise<Set<string>> {
  const conversations = await apiClient.conversation.list.query()
  const possible = conversations.filter(({ createdAt, updatedAt }) =>
    questions.some(
      ({ sentAt }) =>
        new Date(createdAt).getTime() - clockTolerance < sentAt &&
        sentAt < new Date(updatedAt).getTime() + clockTolerance,
    ),
  )
  const found = await Promise.all(possible.map(({ id }) => apiClient.conversation.get.query({ id })))
  return new Set(found.flatMap(({ messages }) => messages.map(({ id }) => id)))
}
