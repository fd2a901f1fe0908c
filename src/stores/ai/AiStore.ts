import { makeObservable, observable, reaction, runInAction, when } from 'mobx'
import type { Conversation } from '../../contracts/ai/conversation.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { deviceStorage, tabStorage } from '../../platform/deviceStorage.ts'
import { loadAgentRuns } from '../../screens/agentRuns.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { event } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { RootStore } from '../RootStore.ts'
import { errorMessage } from '../state/CallState.ts'
import { PromisePageState } from '../state/PromisePageState.ts'
import { PromiseState } from '../state/PromiseState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { isAiOn } from '../user/userSettings.ts'
import type { AgentHost } from './AgentHost.ts'
import { AnswerRecord } from './AnswerRecord.ts'
import { answerLast } from './answerLast.ts'
import { askCloud, askInstead } from './askCloud.ts'
import { fetchConversation, fetchStored } from './fetchConversation.ts'
import { keepQuestions } from './keepQuestions.ts'
import { OpenConversation } from './OpenConversation.ts'
import { joinQuestions, type Question } from './Question.ts'
import { RemoteAgents } from './RemoteAgents.ts'
import { stopElsewhere } from './stopInService.ts'
import { putBack, takeQuestion } from './takeQuestion.ts'

const emptyAnswer = new AnswerRecord()

/** Where the tab keeps the conversation that its user has open. */
const openKey = () => `openConversation:${pageUser.get()}`

/**
 * The state of the assistant, for every place that shows it. What belongs to one conversation (its messages, the running
 * answer, the question that waits for it) is kept in `OpenConversation`, so that it can't land in another one.
 */
export class AiStore extends RemoteAgents implements AgentHost {
  readonly sid = 'AiStore'
  /** Opened conversations that the service doesn't have in full: an answer goes on while others are open. */
  readonly #unfinished = observable.set<OpenConversation>([], { deep: false })
  /** Empty until the service has named the open conversation. After a reload, that loads as soon as it shows. */
  currentConversationId = tabStorage.get(openKey()) ?? ''
  /** Whether a conversation shows instead of the welcome screen. */
  isChatting = this.currentConversationId !== ''
  /** Counts the choices of a conversation: people may choose the one that is open already. */
  choices = 0
  readonly currentConversation = new PromiseState({
    function: () => this.loadConversationMessages(),
    defaultValue: this.#remember(new OpenConversation()),
  })
  readonly conversactionList = new PromisePageState<Conversation>({
    function: async ({ page }) => (page === 1 ? this.#listConversations() : []),
  })
  #hasAskedAgent = false

  constructor() {
    super()
    makeObservable(this, { isChatting: observable, currentConversationId: observable, choices: observable })
    keepQuestions(this)
    event.on('user:signout', () => this.clear())
    reaction(
      () => this.currentConversationId,
      (id) => tabStorage.set(openKey(), id),
    )
    reaction(
      () => this.#withReturnedQuestion,
      (conversation) => conversation && this.#takeBack(conversation),
    )
  }

  /** The open conversation, once it has loaded. */
  get conversation(): OpenConversation | undefined {
    const { value } = this.currentConversation
    return value && value.id === this.currentConversationId ? value : undefined
  }

  get conversations(): Iterable<OpenConversation> {
    return this.#unfinished
  }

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

  /** People often notice that it is another topic once they have written the question, which stays with what is attached. */
  newChat() {
    runInAction(() => {
      if (this.hasContent) this.clearChoices()
      else this.clearInputs()
      this.beginConversation()
    })
  }

  /** What is being written stays, for the new conversation. */
  beginConversation() {
    if (this.#hasAskedAgent) void loadAgentRuns().then((runs) => runs.newChatBegins())
    runInAction(() => {
      this.currentConversationId = ''
      this.currentConversation.setValue(this.#remember(new OpenConversation()))
      this.isChatting = false
    })
  }

  async newChatWithSuggestion(text: string) {
    this.isChatting = true
    await this.sendSuggestion(text)
  }

  /** Begins a conversation in which the model plays a role. */
  newRoleChat(systemPrompt: string) {
    this.newChat()
    this.pendingSystemPrompt = systemPrompt
    this.isChatting = true
  }

  /** What is being written waits in the conversation that is left. If that has no name yet, it goes along. */
  async openConversation(id: string) {
    const { conversation: left } = this
    const isHere = [...this.#unfinished].some((other) => other.id === id)
    const hasInput = this.hasContent || this.referencesNotes.length > 0
    // In one action, as the open conversation gives back what waits in it.
    runInAction(() => {
      if (left?.id && left.id !== id && hasInput) left.returned = takeQuestion(this)
      this.currentConversationId = id
      this.isChatting = true
      this.choices++
    })
    await this.#load()
    if (isHere) await this.readAgain()
  }

  /** Shows what was asked on other devices meanwhile. Offline, the conversation stays as it is. */
  async readAgain() {
    const { conversation } = this
    // Loading it has failed.
    if (!conversation) return this.#load()
    if (!conversation.canCatchUp) return
    const { messages, version } = conversation
    const stored = await fetchStored(conversation, version).catch(() => undefined)
    if (version && stored?.version === version) return
    // A question that was asked and answered meanwhile is not in it.
    const isCurrent = conversation.messages === messages && conversation.canCatchUp
    if (!stored || !isCurrent) return
    this.nameConversation(conversation, stored)
    conversation.catchUp(stored)
  }

  /** Loads the open conversation, unless it is there already. */
  async loadConversationMessages(): Promise<OpenConversation> {
    for (;;) {
      const id = this.currentConversationId
      const known =
        this.conversation ?? [...this.#unfinished].find((other) => other.id === id && other.isUnfinished)
      const loading = known ?? (id ? fetchConversation(id) : new OpenConversation())
      const [result] = await Promise.allSettled([loading])
      // The user may have opened another one meanwhile.
      if (id !== this.currentConversationId) continue
      if (result.status === 'rejected') {
        // It was deleted on another device.
        if (errorCode(result.reason) === 'NOT_FOUND') this.beginConversation()
        throw result.reason
      }
      if (id) this.selectAgentOf(result.value)
      return this.#remember(result.value)
    }
  }

  /** Shows a conversation in the list before the service lists it. */
  showConversationInHistory(
    { id, title, createdAt = new Date() }: Pick<Conversation, 'id' | 'title'> & { createdAt?: Date },
    agentRuntime: string | null = null,
  ) {
    const fields = { id, title, createdAt, updatedAt: new Date(), agentRuntime, agentDeviceId: null }
    const row: Conversation = { groupId: null, isPinned: false, isShare: false, sortOrder: 0, ...fields }
    const list = this.conversactionList.value ?? []
    const isListed = list.some((other) => other.id === id)
    this.conversactionList.setValue(
      isListed ? list.map((other) => (other.id === id ? { ...other, ...row } : other)) : [row, ...list],
    )
  }

  /**
   * After conversations were deleted: ends their answers, and begins a new one if the open one is gone. Somebody may have
   * typed the next question meanwhile. Returns a function for when the service has them again: it brings back the questions
   * that waited in them, and the open one, unless the user has begun another.
   */
  forgetConversations(ids: readonly string[]): () => void {
    const openId = this.currentConversationId
    const forgotten = [...this.#unfinished].filter(({ id }) => ids.includes(id))
    for (const conversation of forgotten) this.#forget(conversation)
    if (ids.includes(openId)) this.beginConversation()
    const begun = this.conversation
    return () => {
      for (const conversation of forgotten) {
        conversation.giveAllBack()
        this.#unfinished.add(conversation)
      }
      const isUntouched = this.conversation === begun && begun?.messages.length === 0
      if (ids.includes(openId) && isUntouched) void this.openConversation(openId)
    }
  }

  leaveDeleted(conversation: OpenConversation) {
    const isOpen = conversation === this.conversation
    runInAction(() => {
      Object.assign(conversation, { id: '', replaces: [], failedEdit: undefined })
      if (isOpen) this.currentConversationId = ''
      this.#returnUnreachable(conversation)
    })
  }

  async #listConversations(): Promise<Conversation[]> {
    const others = [...this.#unfinished].filter(({ id }) => id && id !== this.currentConversationId)
    const listed = await apiClient.conversation.list.query()
    for (const other of others) {
      // It was deleted elsewhere, and what was asked there without a connection would be nowhere.
      if (!other.run && !listed.some(({ id }) => id === other.id)) this.leaveDeleted(other)
    }
    // It was renamed, or begins with another question now.
    const open = listed.find(({ id }) => id === this.currentConversationId)
    if (open && this.conversation) this.conversation.title = open.title
    return listed
  }

  #forget(conversation: OpenConversation) {
    this.#unfinished.delete(conversation)
    conversation.run?.abandon()
    conversation.run = undefined
  }

  /** Leaves nothing to the device's next user. */
  clear() {
    for (const conversation of this.#unfinished) this.#forget(conversation)
    this.clearInputs()
    this.beginConversation()
    this.conversactionList.setValue([])
    this.forgetModels()
    // Written by older clients.
    deviceStorage.remove('chatHistory')
  }

  /** When the service has more of a conversation than this page: after a lost connection, or the end of an agent. */
  async reloadConversation(conversation: OpenConversation) {
    const { messages, lastAnswer, runningTurnId } = await fetchConversation(conversation.id)
    if (conversation.run) return
    const answered = conversation.refresh(messages)
    Object.assign(conversation, { lastAnswer, runningTurnId })
    // It need not be asked again. Other words may begin with the same letters.
    if (answered && `${this.input}\n`.startsWith(`${answered}\n`))
      this.input = this.input.slice(answered.length).trimStart()
  }

  /**
   * The conversation that a question belongs to, or undefined if it can't be loaded, or if another one was opened meanwhile.
   * The question then stays in the composer.
   */
  async #readyConversation(): Promise<OpenConversation | undefined> {
    const { currentConversationId: id } = this
    const { loading } = this.currentConversation
    if (loading.value) await when(() => !loading.value)
    if (!this.conversation) await this.#load()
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

  async #load() {
    try {
      await this.currentConversation.call()
    } catch (error) {
      // Offline, the call leaves the message to its caller.
      RootStore.Get(ToastPlugin).error(errorMessage(error))
    }
  }

  #remember(conversation: OpenConversation): OpenConversation {
    for (const other of this.#unfinished) {
      if (other !== conversation) this.#returnUnreachable(other)
      if (!other.isUnfinished) this.#unfinished.delete(other)
    }
    this.#unfinished.add(conversation)
    return conversation
  }

  /** Questions that never arrived stay in their conversation. If the service has never named that, nobody finds it again. */
  #returnUnreachable(conversation: OpenConversation) {
    if (conversation.id || conversation.run) return
    const unsent = conversation.messages.filter(({ role, isUnsent }) => role === 'user' && isUnsent)
    // In one action, as the composer puts each question that it gets before what it has.
    runInAction(() => {
      conversation.messages = []
      for (const { content, extras } of unsent) conversation.giveBack(takeQuestion(this, content, extras))
      conversation.giveAllBack()
    })
  }

  /** Never rejects. A question that could not be asked returns to the composer. */
  async #ask(conversation: OpenConversation, question: Question) {
    if (conversation.run) return conversation.wait(question)
    if (conversation === this.conversation) this.isChatting = true
    if (question.runtime === 'cloud') return askCloud(this, conversation, question)
    this.#hasAskedAgent = true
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

  async continueAfter(conversation: OpenConversation) {
    void this.#reloadList()
    const question = conversation.run ? undefined : conversation.takeWaiting()
    if (question) await this.#ask(conversation, question)
    else if (conversation !== this.conversation) this.#returnUnreachable(conversation)
  }

  /** A conversation without a name is in no history, so nobody could open it again. */
  get #withReturnedQuestion(): OpenConversation | undefined {
    const { conversation } = this
    return [...this.#unfinished].find((other) => other.returned && (other === conversation || !other.id))
  }

  #takeBack(conversation: OpenConversation) {
    const { returned } = conversation
    conversation.returned = undefined
    if (returned) putBack(this, returned)
    if (conversation === this.conversation) this.isChatting = conversation.messages.length > 0
  }

  nameConversation(
    conversation: OpenConversation,
    { id, title }: Pick<Conversation, 'id' | 'title'>,
    agentRuntime: string | null = null,
  ) {
    const isNew = !conversation.id
    const isOpen = conversation === this.conversation
    runInAction(() => {
      conversation.id = id
      if (isOpen) this.currentConversationId = id
      if (!isNew) return
      conversation.title = title
      conversation.agentRuntime = agentRuntime
      conversation.agentDeviceId = agentRuntime && this.remoteAgentDeviceId
      this.showConversationInHistory({ id, title }, agentRuntime)
    })
  }

  /** Returns false if the answer could not be stopped, or if another question was asked meanwhile. */
  async #stop(conversation: OpenConversation): Promise<boolean> {
    if (conversation.isAnsweredElsewhere) {
      await stopElsewhere(conversation)
      await this.readAgain()
    } else if (await conversation.run?.stop()) void this.#reloadList()
    return !conversation.run
  }

  /** The list reports its own failures; offline it stays as it is. */
  #reloadList = () => this.conversactionList.resetAndCall().catch(() => {})
}
