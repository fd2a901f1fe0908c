import { when } from 'mobx'
import { agentBridge } from '../../platform/desktopShell.ts'
import { loadAgentRuns } from '../../screens/agentRuns.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { RootStore } from '../RootStore.ts'
import { errorMessage } from '../state/CallState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { isAiOn } from '../user/userSettings.ts'
import type { AgentHost } from './AgentHost.ts'
import { AnswerRecord } from './AnswerRecord.ts'
import { answerLast } from './answerLast.ts'
import { askCloud, askInstead } from './askCloud.ts'
import { Conversations } from './Conversations.ts'
import type { OpenConversation } from './OpenConversation.ts'
import { joinQuestions, type Question } from './Question.ts'
import { stopElsewhere } from './stopInService.ts'
import { putBack, takeQuestion } from './takeQuestion.ts'

const emptyAnswer = new AnswerRecord()

/**
 * The state of the assistant, for every place that shows it: this class asks, stops and repeats. What belongs to one
 * conversation (its messages, the running answer, the question that waits for it) is kept in `OpenConversation`, so that it
 * can't land in another one.
 */
export class AiStore extends Conversations implements AgentHost {
  readonly sid = 'AiStore'

  get isAnswering(): boolean {
    return this.conversation?.run !== undefined
  }

  get currentMessageResult(): AnswerRecord {
    return this.conversation?.run?.answer ?? emptyAnswer
  }

  /** The text of the question that waits for the end of the running answer. */
  get queuedInput(): string {
    return this.conversation?.waiting?.text ?? ''
  }

  /** Sends what the composer holds, or lets it wait while an answer is on its way. */
  async onInputSubmit() {
    const { input } = this
    const conversation = await this.#readyConversation()
    // Until then it stays in its field, where people may write on. Only a beginning that has arrived before may be gone.
    if (!input.endsWith(this.input)) return
    // What waits shows by its words.
    const canWait = !conversation?.run || this.input.trim() !== ''
    if (conversation && canWait && this.hasContent) await this.#ask(conversation, takeQuestion(this))
  }

  /** Sends a suggested question. What the user is typing stays in the composer. */
  async sendSuggestion(text: string) {
    const conversation = await this.#readyConversation()
    if (conversation) await this.#ask(conversation, takeQuestion(this, text))
  }

  /** Stops the running answer, and sends the waiting question or what the composer holds. */
  async forceSend() {
    const conversation = await this.#readyConversation()
    if (!conversation) return
    // It waits until the answer has stopped, so that it isn't lost if the page is closed meanwhile.
    if (!conversation.waiting && this.hasContent) conversation.wait(takeQuestion(this))
    const isStopped = await this.#stop(conversation)
    // If the answer could not be stopped, the question waits for its end.
    const question = isStopped && conversation.takeWaiting()
    if (question) await this.#ask(conversation, question)
  }

  cancelQueued() {
    const waiting = this.conversation?.takeWaiting()
    if (waiting) putBack(this, waiting)
  }

  /** Asks the last question again. */
  async regenerate(_messageId?: string) {
    // What is chosen while the running answer is being stopped is for the next question.
    const question = takeQuestion(this, '')
    const conversation = await this.#readyConversation()
    const canAsk = conversation && !this.#refuseRepeat() && (await this.#stop(conversation))
    if (canAsk) await answerLast(this, conversation, question)
    else putBack(this, question)
  }

  /** Asks a question again in other words. It replaces the old one and everything after it. */
  async editUserMessage(messageId: string, text: string) {
    const question = takeQuestion(this, text)
    // What other devices have asked shows later, and stays.
    const { conversation: shown } = this
    const messages = shown?.messages ?? []
    const later = messages.slice(messages.findIndex(({ id }) => id === messageId))
    const replaces = later.filter(({ role }) => role === 'user').map(({ id }) => id)
    // Stopping takes long on a bad line, and the page may be closed meanwhile.
    const edit = { messageId, text }
    if (shown) shown.edit = edit
    const conversation = await this.#readyConversation()
    const canAsk = conversation && !this.#refuseRepeat() && (await this.#stop(conversation))
    // The question was edited once more meanwhile: nobody wants an answer to these words.
    if (shown && shown.edit !== edit) return putBack(this, { ...question, text: '' })
    if (shown) shown.edit = undefined
    const edited = conversation?.messages.find(({ id }) => id === messageId)
    if (canAsk && edited) await askInstead(this, conversation, { ...question, ...edited.extras }, replaces)
    else putBack(this, question)
  }

  /** Stops the running answer. What has arrived stays in the conversation. */
  async abortAiChat() {
    if (this.conversation) await this.#stop(this.conversation)
  }

  async newChatWithSuggestion(text: string) {
    this.isChatting = true
    await this.sendSuggestion(text)
  }

  async continueAfter(conversation: OpenConversation) {
    void this.reloadList()
    const question = conversation.run ? undefined : conversation.takeWaiting()
    if (question) await this.#ask(conversation, question)
    else if (conversation !== this.conversation) this.returnUnreachable(conversation)
  }

  /**
   * The conversation that a question belongs to, or undefined if it can't be loaded, or if another one was opened meanwhile.
   * The question then stays in the composer.
   */
  async #readyConversation(): Promise<OpenConversation | undefined> {
    const { currentConversationId: id } = this
    const { loading } = this.currentConversation
    if (loading.value) await when(() => !loading.value)
    if (!this.conversation) await this.load()
    const { conversation } = this
    if (conversation?.id !== id) return undefined
    if (!conversation.failedEdit) return conversation
    try {
      await apiClient.conversation.settleEdit.mutate({ questionId: conversation.failedEdit.messageId })
      if (conversation.id) await this.reloadConversation(conversation)
    } catch (error) {
      if (errorCode(error) !== 'NOT_FOUND') {
        RootStore.Get(ToastPlugin).error(errorMessage(error))
        return undefined
      }
      this.leaveDeleted(conversation)
    }
    return conversation === this.conversation ? conversation : undefined
  }

  /** Never rejects. A question that could not be asked returns to the composer. */
  async #ask(conversation: OpenConversation, question: Question) {
    if (conversation.run) return conversation.wait(question)
    if (conversation === this.conversation) this.isChatting = true
    if (question.runtime === 'cloud') return askCloud(this, conversation, question)
    this.hasAskedAgent = true
    conversation.asking = joinQuestions(conversation.asking, question)
    try {
      // The service only refuses its own models.
      if (!isAiOn()) throw new Error(translations.t('ai-disabled-description'))
      const { askAgent } = await loadAgentRuns()
      if (!conversation.run) return await askAgent(this, conversation, question)
      // Another question has begun while the code loaded.
      conversation.asking = undefined
      conversation.wait(question)
    } catch (error) {
      conversation.giveBack(question)
      RootStore.Get(ToastPlugin).error(errorMessage(error))
    }
  }

  /** Agents can't answer the same question again. */
  #refuseRepeat(): boolean {
    if (this.selectedAgentRuntime.value === 'cloud') return false
    const place = agentBridge() ? 'Local' : 'Remote'
    RootStore.Get(ToastPlugin).error(`${place} Agent regeneration is not supported yet`)
    return true
  }

  /** Returns false if the answer could not be stopped, or if another question was asked meanwhile. */
  async #stop(conversation: OpenConversation): Promise<boolean> {
    if (conversation.isAnsweredElsewhere) {
      await stopElsewhere(conversation)
      await this.readAgain()
    } else if (await conversation.run?.stop()) void this.reloadList()
    return !conversation.run
  }
}
