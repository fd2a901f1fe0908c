import { makeObservable, observable, reaction, runInAction } from 'mobx'
import type { Conversation } from '../../contracts/ai/conversation.ts'
import { deviceStorage, tabStorage } from '../../platform/deviceStorage.ts'
import { loadAgentRuns } from '../../screens/agentRuns.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { event } from '../../transport/event.ts'
import { pageUser } from '../../transport/session/deviceOwner.ts'
import { RootStore } from '../RootStore.ts'
import { errorMessage } from '../state/CallState.ts'
import { PromisePageState } from '../state/PromisePageState.ts'
import { PromiseState } from '../state/PromiseState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { fetchConversation, fetchStored } from './fetchConversation.ts'
import { keepQuestions } from './keepQuestions.ts'
import { OpenConversation } from './OpenConversation.ts'
import { RemoteAgents } from './RemoteAgents.ts'
import { putBack, takeQuestion } from './takeQuestion.ts'

/** Where the tab keeps the conversation that its user has open. */
const openKey = () => `openConversation:${pageUser.get()}`

/** The open conversation, those that are not in the service in full, and the list of all. */
export abstract class Conversations extends RemoteAgents {
  /** Opened conversations that the service doesn't have in full: an answer goes on while others are open. */
  readonly #unfinished = observable.set<OpenConversation>([], { deep: false })
  /** Empty until the service has named the open conversation. After a reload, that loads as soon as it shows. */
  currentConversationId = tabStorage.get(openKey()) ?? ''
  /** Whether a conversation shows instead of the welcome screen. */
  isChatting = this.currentConversationId !== ''
  /** Whether the open conversation could not be loaded. */
  hasLoadFailed = false
  /** Counts the choices of a conversation: people may choose the one that is open already. */
  choices = 0
  readonly currentConversation = new PromiseState({
    function: () => this.loadConversationMessages(),
    defaultValue: this.#remember(new OpenConversation()),
  })
  readonly conversactionList = new PromisePageState<Conversation>({
    function: async ({ page }) => (page === 1 ? this.#listConversations() : []),
  })
  /** Agents hear of a new conversation only once their code has loaded. */
  protected hasAskedAgent = false

  constructor() {
    super()
    makeObservable(this, {
      isChatting: observable,
      hasLoadFailed: observable,
      currentConversationId: observable,
      choices: observable,
    })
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
    if (this.hasAskedAgent) void loadAgentRuns().then((runs) => runs.newChatBegins())
    runInAction(() => {
      this.currentConversationId = ''
      this.currentConversation.setValue(this.#remember(new OpenConversation()))
      this.isChatting = false
    })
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
    await this.load()
    if (isHere) await this.readAgain()
  }

  /** Shows what was asked on other devices meanwhile. Offline, the conversation stays as it is. */
  async readAgain() {
    const { conversation } = this
    // Loading it has failed.
    if (!conversation) return this.load()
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
    this.hasLoadFailed = false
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
        else this.hasLoadFailed = true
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
    const behindPinned = list.findLastIndex(({ isPinned }) => isPinned) + 1
    this.conversactionList.setValue(
      isListed
        ? list.map((other) => (other.id === id ? { ...other, ...row } : other))
        : list.toSpliced(behindPinned, 0, row),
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
      this.returnUnreachable(conversation)
    })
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

  protected async load() {
    try {
      await this.currentConversation.call()
    } catch (error) {
      // Offline, the call leaves the message to its caller.
      RootStore.Get(ToastPlugin).error(errorMessage(error))
    }
  }

  #remember(conversation: OpenConversation): OpenConversation {
    for (const other of this.#unfinished) {
      if (other !== conversation) this.returnUnreachable(other)
      if (!other.isUnfinished) this.#unfinished.delete(other)
    }
    this.#unfinished.add(conversation)
    return conversation
  }

  /** Questions that never arrived stay in their conversation. If the service has never named that, nobody finds it again. */
  protected returnUnreachable(conversation: OpenConversation) {
    if (conversation.id || conversation.run) return
    const unsent = conversation.messages.filter(({ role, isUnsent }) => role === 'user' && isUnsent)
    // In one action, as the composer puts each question that it gets before what it has.
    runInAction(() => {
      conversation.messages = []
      for (const { content, extras } of unsent) conversation.giveBack(takeQuestion(this, content, extras))
      conversation.giveAllBack()
    })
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
    this.forgetAgent()
    // Written by older clients.
    deviceStorage.remove('chatHistory')
  }

  /** The list reports its own failures; offline it stays as it is. */
  protected reloadList = () => this.conversactionList.resetAndCall().catch(() => {})
}
