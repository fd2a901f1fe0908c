import { reaction, when } from 'mobx'
import { event } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { changeMessageDraft, messageDraft, messageDrafts } from '../notes/messageDrafts.ts'
import type { OpenConversation } from './OpenConversation.ts'

interface Composer {
  input: string
  readonly conversation: OpenConversation | undefined
}

const join = (...texts: (string | undefined)[]) => texts.filter(Boolean).join('\n')

/** What was asked in a conversation and did not arrive. */
const unsentText = ({ messages, waiting }: OpenConversation) =>
  join(
    ...messages.map(({ role, isUnsent, content }) => (role === 'user' && isUnsent ? content : '')),
    waiting?.text,
  )

const fieldOf = (conversationId: string) => `question ${conversationId}`

/**
 * Stores questions on the device, by conversation, until the service has them. The next page has them in the composer as
 * soon as their conversation is open. Call it before the store listens to the end of the session, which empties it.
 */
export function keepQuestions(store: Composer) {
  /** The conversations whose stored questions are in the composer. */
  const restored = new Set<string>()
  let last: { conversation: OpenConversation; id: string } | undefined
  let stop = () => {}

  function keep(conversation: OpenConversation) {
    const { id } = conversation
    const isOther = last?.conversation !== conversation
    if (last && last.id !== id) {
      // What is being typed goes along to the next conversation.
      changeMessageDraft(fieldOf(last.id), { content: isOther ? unsentText(last.conversation) : '' })
    }
    if (isOther && !restored.has(id)) store.input = join(messageDraft(fieldOf(id)).content, store.input)
    restored.add(id)
    last = { conversation, id }
    changeMessageDraft(fieldOf(id), { content: join(unsentText(conversation), store.input) })
  }

  function start() {
    stop()
    restored.clear()
    last = undefined
    messageDrafts.refresh()
    const unsent = () => {
      const { conversation, input } = store
      return conversation && { conversation, id: conversation.id, text: unsentText(conversation), input }
    }
    stop = reaction(unsent, (open) => open && keep(open.conversation), { fireImmediately: true })
  }

  when(() => pageUser.get() !== '', start)
  event.on('user:signout', () => stop())
  event.on('user:token', (data) => data && pageUser.get() && start())
}
