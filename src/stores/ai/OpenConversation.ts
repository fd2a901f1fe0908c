import { makeObservable, observable, observableRef } from 'mobx'
import type { AnswerRecord } from './AnswerRecord.ts'
import type { ChatMessage, QuestionExtras } from './ChatMessage.ts'

/** An answer on its way. It goes on when the user opens another conversation. */
export interface RunningTurn {
  answer: AnswerRecord
  controller: AbortController
  /** The service's id, once it has accepted the question. */
  cloudTurnId: string
  /** Of an agent's answer: stops the agent. Resolves to false if it could not, and goes on. */
  stopAgent?: () => Promise<boolean>
}

/** A message that waits for the end of the running answer. */
interface QueuedMessage {
  text: string
  /** Set when the user has left the conversation, and with it what the composer held for this message. */
  extras?: QuestionExtras
}

let count = 0

/** A conversation with everything that must not land in another one. */
export class OpenConversation {
  /** Stays the same when the service names the conversation. */
  readonly key = ++count
  /** Empty until the service has named it. */
  id = ''
  title = ''
  /** Whom it was held with, and on which computer. Empty for the service's own models. */
  agentRuntime: string | null
  agentDeviceId: string | null
  messages: ChatMessage[] = []
  turn: RunningTurn | undefined = undefined
  queued: QueuedMessage | undefined = undefined
  /** The first message that an edited question replaces in the service, until it has accepted the question. */
  replaceFrom: string | undefined = undefined
  /** Somebody else's, opened by its link. */
  readonly isShared: boolean

  constructor({
    id = '',
    title = '',
    messages = [],
    isShared = false,
    agentRuntime = null,
    agentDeviceId = null,
  }: Partial<OpenConversation> = {}) {
    this.id = id
    this.title = title
    this.messages = messages
    this.isShared = isShared
    this.agentRuntime = agentRuntime
    this.agentDeviceId = agentDeviceId
    makeObservable(this, {
      id: observable,
      title: observable,
      messages: observableRef,
      turn: observableRef,
      queued: observableRef,
    })
  }

  add(message: ChatMessage) {
    this.messages = [...this.messages, message]
  }

  update(id: string, change: (message: ChatMessage) => ChatMessage) {
    this.messages = this.messages.map((message) => (message.id === id ? change(message) : message))
  }

  remove(id: string) {
    this.messages = this.messages.filter((message) => message.id !== id)
  }
}
