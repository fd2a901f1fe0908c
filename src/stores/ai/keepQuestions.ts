import { reaction, when } from 'mobx'
import { event } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { changeMessageDraft, messageDraft, messageDrafts } from '../notes/messageDrafts.ts'
import type { OpenConversation } from './OpenConversation.ts'

interface Composer {
  input: string
  /** The conversations that this page holds. */
  readonly conversations: Iterable<OpenConversation>
}

const join = (...texts: (string | undefined)[]) => texts.filter(Boolean).join('\n')

/** The questions that have not arrived, by conversation. Those without an id share an entry. */
function unsentQuestions(conversations: Iterable<OpenConversation>): Map<string, string> {
  const texts = new Map<string, string>()
  for (const { id, unsentText } of conversations) texts.set(id, join(texts.get(id), unsentText))
  return texts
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

  function start() {
    stop()
    messageDrafts.refresh()
    store.input = join(messageDraft(composerField).content, store.input)
    /** The conversations whose stored questions are in the composer, or were asked on this page. */
    const known = new Set<string>()
    const keep = (texts: Map<string, string>, before?: Map<string, string>) => {
      for (const id of new Set([...texts.keys(), ...(before?.keys() ?? [])])) {
        if (!known.has(id)) store.input = join(messageDraft(fieldOf(id)).content, store.input)
        known.add(id)
        changeMessageDraft(fieldOf(id), { content: texts.get(id) ?? '' })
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
