import { makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { ConversationDetail } from '../../contracts/ai/conversation.ts'
import { withoutQuestions } from '../../contracts/ai/withoutQuestions.ts'
import type { SentQuestion } from '../unsent/messageDrafts.ts'
import type { AnswerEnd, AnswerRecord } from './AnswerRecord.ts'
import type { ChatMessage } from './ChatMessage.ts'
import { joinQuestions, type Question } from './Question.ts'

/** An answer on its way. It goes on when the user opens another conversation. */
export interface Run {
  answer: AnswerRecord
  /** Keeps what has arrived. Resolves to false if the run could not be stopped, and goes on. */
  stop: () => Promise<boolean>
  /** When its conversation was deleted, or its user has signed out: nothing is kept. */
  abandon: () => void
}

/**
 * An edited question without an answer. What it was to replace shows again, and its words are in the composer. If only the
 * connection broke, the service may have it, and even an answer.
 */
interface FailedEdit {
  messageId: string
  /** Milliseconds since 1970. */
  sentAt: number
  question: Question
  replaces: readonly string[]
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
  /** That of the service, while this page has not asked anything since. */
  version: string | undefined
  run: Run | undefined = undefined
  /** Set if an answer has not reached its end: another window may still wait for it. */
  lastAnswer: ConversationDetail['lastAnswer']
  /** Names that answer in the service while it is being written. */
  runningTurnId: string | null
  /** The question that waits for the end of the running answer. */
  waiting: Question | undefined = undefined
  /** A question for an agent, until the service has it. */
  asking: Question | undefined = undefined
  /** New words for a question, until the running answer has stopped. */
  edit: { messageId: string; text: string } | undefined = undefined
  /** One that could not be asked. It stands in the composer as soon as this conversation is open. */
  returned: Question | undefined = undefined
  /** The questions that later ones replace in the service, until an answer has begun. */
  replaces: readonly string[] = []
  failedEdit: FailedEdit | undefined = undefined
  /** How many answers the service doesn't have yet as they stand here: events of agents are missing, or it hasn't heard of a stop. */
  unsentRecords = 0

  constructor({
    id = '',
    title = '',
    messages = [],
    version,
    agentRuntime = null,
    agentDeviceId = null,
    lastAnswer = null,
    runningTurnId = null,
  }: Partial<OpenConversation> = {}) {
    this.id = id
    this.title = title
    this.messages = messages
    this.version = version
    this.agentRuntime = agentRuntime
    this.agentDeviceId = agentDeviceId
    this.lastAnswer = lastAnswer
    this.runningTurnId = runningTurnId
    makeObservable(this, {
      id: observable,
      title: observable,
      messages: observableRef,
      run: observableRef,
      lastAnswer: observable,
      waiting: observableRef,
      asking: observableRef,
      edit: observableRef,
      returned: observableRef,
    })
  }

  /** Whether the service can't give all of it back: then it must not be read again. */
  get isUnfinished(): boolean {
    const { run, waiting, asking, edit, returned, failedEdit, unsentRecords } = this
    return (
      [run, waiting, asking, edit, returned, failedEdit, unsentRecords].some(Boolean) ||
      this.messages.some(({ isUnsent }) => isUnsent)
    )
  }

  /** New words for a question show in its place at once, also while the running answer is being stopped. */
  get shownMessages(): readonly ChatMessage[] {
    const { messages, edit } = this
    const place = edit ? messages.findIndex(({ id }) => id === edit.messageId) : -1
    const edited = messages[place]
    return edit && edited ? [...messages.slice(0, place), { ...edited, content: edit.text }] : messages
  }

  /** Whether the service writes an answer for which this page has not asked, or not since a reload. */
  get isAnsweredElsewhere(): boolean {
    return !this.run && this.lastAnswer === 'running'
  }

  /** Whether its last question has no answer, and none is being written. */
  get isUnanswered(): boolean {
    if (this.run || this.edit || this.messages.at(-1)?.role !== 'user') return false
    // An agent may be working on it, of which only its own window knows.
    return this.agentRuntime ? this.lastAnswer === 'cutOff' : this.lastAnswer !== 'running'
  }

  /** Whether nothing here would be lost if it took over what the service has stored. */
  get canCatchUp(): boolean {
    return !this.run && !this.failedEdit && this.unsentRecords === 0
  }

  /** The questions that the service has not confirmed. It may have them. */
  get sentQuestions(): SentQuestion[] {
    return this.messages
      .filter(({ role, isUnsent }) => role === 'user' && isUnsent)
      .map(({ id, content, createdAt }) => ({ id, content, sentAt: createdAt.getTime() }))
  }

  /** The words of an edit in the composer, which the service may have. */
  get failedQuestion(): SentQuestion | undefined {
    if (!this.failedEdit) return undefined
    const { messageId: id, sentAt, question } = this.failedEdit
    return { id, sentAt, content: question.text }
  }

  /** The questions that were not sent. */
  get unsentText(): string {
    const texts = [this.returned?.text, this.edit?.text, this.asking?.text, this.waiting?.text]
    return texts.filter(Boolean).join('\n')
  }

  begin(run: Run) {
    this.run = run
    this.version = undefined
    // The rest of an answer that runs elsewhere is read after this one.
    if (this.lastAnswer === 'cutOff') this.lastAnswer = null
  }

  /** Says so in the conversation: after half a minute, the toast is gone. */
  cutOff() {
    runInAction(() => {
      this.lastAnswer = 'cutOff'
    })
  }

  /** The answer becomes a message. Returns undefined if there is none, or another answer has taken its place. */
  end(answer: AnswerRecord, end: AnswerEnd): ChatMessage | undefined {
    if (this.run?.answer !== answer) return undefined
    const message = answer.toMessage(end)
    runInAction(() => {
      this.run = undefined
      if (message) this.add(message)
    })
    return message
  }

  /** The service has all questions now, and no longer those that were replaced. */
  accept() {
    this.replaces = []
    this.failedEdit = undefined
    this.messages = this.messages.map((message) =>
      message.isUnsent ? { ...message, isUnsent: false } : message,
    )
  }

  /**
   * Takes over what the service has stored. Questions that it doesn't have stay. Returns the words of an edit that has got
   * its answer after all.
   */
  refresh(stored: readonly ChatMessage[]): string | undefined {
    const place = stored.findIndex(({ id }) => id === this.failedEdit?.messageId)
    const answered = place >= 0 && isAnswer(stored[place + 1]) ? this.failedEdit : undefined
    if (answered) {
      this.failedEdit = undefined
      this.replaces = [...this.replaces.filter((id) => id !== answered.messageId), ...answered.replaces]
    }
    const known = new Set(stored.map(({ id }) => id))
    const unsent = this.messages.filter(({ id, isUnsent }) => isUnsent && !known.has(id))
    this.messages = withoutQuestions([...stored, ...unsent], this.replaces)
    return answered?.question.text
  }

  /**
   * Takes over what other devices have asked. Answers that show already stay: the page knows how they ended, and redrawing
   * them would lose the reader's place.
   */
  catchUp(stored: OpenConversation) {
    const { messages } = this
    const latest = stored.messages.map((message, at) => {
      const shown = messages[at]
      // The service stores a growing answer with a delay.
      const isShown = shown?.role === 'assistant' && shown.content.startsWith(message.content)
      const isSameQuestion = stored.messages[at - 1]?.content === messages[at - 1]?.content
      return isShown && isSameQuestion && message.role === 'assistant' ? shown : message
    })
    const isSame = latest.every(({ content }, at) => content === messages[at]?.content)
    if (!isSame || latest.length !== messages.length) this.refresh(latest)
    this.version = stored.version
    this.lastAnswer = stored.lastAnswer
    this.runningTurnId = stored.runningTurnId
    this.title = stored.title
  }

  /** Adds a question to the one that waits already. */
  wait(question: Question) {
    this.waiting = joinQuestions(this.waiting, question)
  }

  takeWaiting(): Question | undefined {
    const { waiting } = this
    this.waiting = undefined
    return waiting
  }

  /** For a question that could not be asked: what shows of it leaves the conversation, and it returns to the composer. */
  giveBack(question: Question, shown?: { answer: AnswerRecord; messageId: string }) {
    runInAction(() => {
      if (shown && this.run?.answer === shown.answer) this.run = undefined
      this.asking = undefined
      this.messages = this.messages.filter(({ id }) => id !== shown?.messageId)
      this.returned = joinQuestions(this.returned, question)
    })
  }

  /** After a failure, when nothing else is to be sent: the waiting question returns too, behind the one that failed. */
  giveAllBack(question?: Question, shown?: { answer: AnswerRecord; messageId: string }) {
    // In one action, as the composer puts each question that it gets before what it has.
    runInAction(() => {
      if (question) this.giveBack(question, shown)
      const waiting = this.takeWaiting()
      if (waiting) this.giveBack(waiting)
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

/** Whether it says or shows something. Thoughts and tools are no answer yet. */
export const isAnswer = (message: ChatMessage | undefined) =>
  message?.role === 'assistant' && Boolean(message.content.trim() || message.metadata.generatedImages)
