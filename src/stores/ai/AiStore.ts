import { makeObservable, observable, runInAction, when } from 'mobx'
import { getHarness } from '../../contracts/agents/harnesses.ts'
import type { Conversation } from '../../contracts/ai/conversation.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { loadAgentRuns } from '../../screens/agentRuns.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { ChatRequestError } from '../../transport/chat/ChatRequestError.ts'
import { streamCloudChat } from '../../transport/chat/streamCloudChat.ts'
import { conversationTitleFromText, refersToImage } from '../../transport/chatTexts.ts'
import { event } from '../../transport/event.ts'
import { notifyCompanionActivity } from '../frame/companionActivity.ts'
import { RootStore } from '../RootStore.ts'
import { errorMessage } from '../state/CallState.ts'
import { PromisePageState } from '../state/PromisePageState.ts'
import { PromiseState } from '../state/PromiseState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import type { AgentHost } from './AgentHost.ts'
import { AnswerRecord } from './AnswerRecord.ts'
import { buildChatMessages } from './buildChatMessages.ts'
import type { ChatMessage, QuestionExtras } from './ChatMessage.ts'
import { followAnswer } from './followAnswer.ts'
import { OpenConversation, type RunningTurn } from './OpenConversation.ts'
import { RemoteAgents } from './RemoteAgents.ts'
import { reportChatError } from './reportChatError.ts'
import { fromStoredMessage } from './storedMessage.ts'

const emptyAnswer = new AnswerRecord()
const noExtras: QuestionExtras = { images: [], references: [], notes: [] }

/** Returns the key of the text that says what an agent can't take along. */
function refusalOfAgents(
  runtime: string,
  { images, notes, references, files = [] }: QuestionExtras,
  hasTool: boolean,
) {
  const accepted = getHarness(runtime)?.capabilities.attachments ?? []
  if (files.some(({ kind }) => !accepted.includes(kind))) return 'agent-attachments-codex-only'
  if (images.length > 0) return 'local-agent-images-unsupported'
  if (notes.length + references.length > 0) return 'agent-notes-unsupported'
  return hasTool ? 'agent-tools-unsupported' : undefined
}

/**
 * The state of the assistant, for every place that shows it. What belongs to one conversation (its messages, the running
 * answer, the message that waits for it) is kept in `OpenConversation`, so that it can't land in another one.
 */
export class AiStore extends RemoteAgents implements AgentHost {
  readonly sid = 'AiStore'
  /** Whether a conversation shows instead of the welcome screen. */
  isChatting = false
  /** Empty until the service has named the open conversation. */
  currentConversationId = ''
  readonly currentConversation = new PromiseState({
    function: () => this.loadConversationMessages(),
    defaultValue: new OpenConversation(),
  })
  readonly conversactionList = new PromisePageState<Conversation>({
    function: async ({ page }) => (page === 1 ? apiClient.conversation.list.query() : []),
  })
  /** Conversations with an answer on its way, which goes on when the user opens another one. */
  readonly #running = new Set<OpenConversation>()
  #hasAskedAgent = false

  constructor() {
    super()
    makeObservable(this, { isChatting: observable, currentConversationId: observable })
    event.on('user:signout', () => this.clear())
  }

  /** The open conversation, once it has loaded. */
  get conversation(): OpenConversation | undefined {
    const { value } = this.currentConversation
    return value && !value.isShared && value.id === this.currentConversationId ? value : undefined
  }

  get isAnswering(): boolean {
    return this.conversation?.turn !== undefined
  }

  get currentMessageResult(): AnswerRecord {
    return this.conversation?.turn?.answer ?? emptyAnswer
  }

  /** The one message that waits for the end of the running answer. */
  get queuedInput(): string {
    return this.conversation?.queued?.text ?? ''
  }

  /** Sends what the composer holds, or lets it wait while an answer is on its way. */
  async onInputSubmit() {
    const conversation = await this.#readyConversation()
    if (!conversation) return
    const text = this.input.trim()
    if (conversation.turn) {
      if (!text) return
      conversation.queued = { text }
      this.input = ''
    } else if (this.hasContent) {
      this.input = ''
      await this.#ask(conversation, text, this.takeExtras())
    }
  }

  /** Sends a suggested question. What the user is typing stays in the composer. */
  async sendSuggestion(text: string) {
    const conversation = await this.#readyConversation()
    if (conversation?.turn) conversation.queued = { text }
    else if (conversation) await this.#ask(conversation, text, noExtras)
  }

  /** Stops the running answer, and sends the waiting message or what the composer holds. */
  async forceSend() {
    const conversation = await this.#readyConversation()
    if (!conversation) return
    const { queued } = conversation
    conversation.queued = undefined
    if (!(await this.#stop(conversation))) {
      conversation.queued = queued
      return
    }
    if (queued) await this.#ask(conversation, queued.text, queued.extras ?? this.takeExtras())
    else await this.onInputSubmit()
  }

  cancelQueued() {
    if (this.conversation) this.conversation.queued = undefined
  }

  /** Asks the last question again. */
  async regenerate(_messageId?: string) {
    const conversation = await this.#readyConversation()
    if (!conversation || this.#refuseRepeat()) return
    await this.#stop(conversation)
    await this.#answer(conversation)
  }

  /** Asks a question again in other words. It replaces the old one and everything after it. */
  async editUserMessage(messageId: string, text: string) {
    const conversation = await this.#readyConversation()
    if (!conversation || this.#refuseRepeat()) return
    await this.#stop(conversation)
    const index = conversation.messages.findIndex(({ id }) => id === messageId)
    const edited = conversation.messages[index]
    if (!edited) return
    if (!edited.isUnsent) conversation.replaceFrom = edited.id
    conversation.messages = conversation.messages.slice(0, index)
    await this.#ask(conversation, text, edited.extras ?? noExtras)
  }

  /** Stops the running answer. What has arrived stays in the conversation. */
  async abortAiChat() {
    if (this.conversation) await this.#stop(this.conversation)
  }

  newChat() {
    this.#leaveConversation()
    if (this.#hasAskedAgent) void loadAgentRuns().then((runs) => runs.newChatBegins())
    runInAction(() => {
      this.clearInputs()
      this.currentConversationId = ''
      this.currentConversation.setValue(new OpenConversation())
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

  async openConversation(id: string) {
    if (id !== this.currentConversationId) this.#leaveConversation()
    this.currentConversationId = id
    this.isChatting = true
    await this.#load()
  }

  /** Loads the open conversation, unless it is there already. */
  async loadConversationMessages(): Promise<OpenConversation> {
    for (;;) {
      const id = this.currentConversationId
      const known = this.conversation ?? [...this.#running].find((running) => running.id === id)
      const conversation = known ?? (id ? await fetchConversation(id) : new OpenConversation())
      // The user may have opened another one meanwhile.
      if (id !== this.currentConversationId) continue
      if (id) this.selectAgentOf(conversation)
      return conversation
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

  /** After conversations were deleted: ends their answers, and begins a new one if the open one is gone. */
  forgetConversations(ids: readonly string[]) {
    for (const conversation of this.#running) {
      if (ids.includes(conversation.id)) this.endTurn(conversation)?.controller.abort()
    }
    if (ids.includes(this.currentConversationId)) this.newChat()
  }

  /** Leaves nothing to the device's next user. */
  clear() {
    for (const conversation of this.#running) this.endTurn(conversation)?.controller.abort()
    this.newChat()
    this.conversactionList.setValue([])
    this.forgetModels()
    // Written by older clients.
    deviceStorage.remove('chatHistory')
  }

  /** After an agent has ended an answer of which this page has missed a part. */
  async reloadConversation(conversation: OpenConversation) {
    const { messages } = await fetchConversation(conversation.id)
    if (!conversation.turn) conversation.messages = messages
  }

  /** The conversation that a question belongs to, or undefined if it can't be loaded. */
  async #readyConversation(): Promise<OpenConversation | undefined> {
    const { loading } = this.currentConversation
    if (loading.value) await when(() => !loading.value)
    if (!this.conversation) await this.#load()
    return this.conversation
  }

  async #load() {
    try {
      await this.currentConversation.call()
    } catch (error) {
      // Offline, the call leaves the message to its caller.
      RootStore.Get(ToastPlugin).error(errorMessage(error))
    }
  }

  /** A message that waits here takes along the notes and pictures that were chosen for it. */
  #leaveConversation() {
    const queued = this.conversation?.queued
    if (queued) queued.extras ??= this.takeExtras()
  }

  async #ask(conversation: OpenConversation, text: string, extras: QuestionExtras) {
    if (this.selectedAgentRuntime.value === 'cloud') await this.#askCloud(conversation, text, extras)
    else await this.#askAgent(conversation, text, extras)
  }

  async #askAgent(conversation: OpenConversation, text: string, extras: QuestionExtras) {
    try {
      const refusal = refusalOfAgents(this.selectedAgentRuntime.value, extras, this.selectedAiTool !== null)
      if (refusal) throw new Error(translations.t(refusal))
      this.#hasAskedAgent = true
      const { askAgent } = await loadAgentRuns()
      await askAgent(this, conversation, text, extras)
    } catch (error) {
      this.giveBack(conversation, text, extras)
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

  beginTurn(conversation: OpenConversation, turn: RunningTurn) {
    runInAction(() => {
      conversation.turn = turn
      this.#running.add(conversation)
      this.isChatting = true
    })
  }

  async continueAfter(conversation: OpenConversation) {
    void this.#reloadList()
    if (!conversation.turn) await this.#sendQueued(conversation)
  }

  giveBack(conversation: OpenConversation, text: string, extras = noExtras) {
    if (conversation !== this.conversation) return
    this.returnExtras(extras)
    this.input = [text, this.input].filter(Boolean).join('\n')
    this.isChatting = conversation.messages.length > 0
  }

  async #askCloud(conversation: OpenConversation, text: string, { images, ...notes }: QuestionExtras) {
    const canSee = this.selectedChatModelOption.supportsVision
    const question: ChatMessage = {
      id: `u-${Date.now()}`,
      role: 'user',
      content: text || translations.t('describe-this-image'),
      metadata: {},
      extras: {
        ...notes,
        images: canSee ? [...images, ...earlierImage(conversation, text, images.length)] : [],
      },
      isUnsent: true,
      createdAt: new Date(),
    }
    conversation.add(question)
    await this.#answer(conversation, question)
  }

  /** Gets an answer to the last question of a conversation. Never rejects. */
  async #answer(conversation: OpenConversation, question?: ChatMessage) {
    const answer = new AnswerRecord()
    const turn: RunningTurn = { answer, controller: new AbortController(), cloudTurnId: '' }
    const tool = this.selectedAiTool
    const messages = buildChatMessages(conversation.messages, this.pendingSystemPrompt)
    const { supportsWebSearch } = this.selectedChatModelOption
    runInAction(() => {
      conversation.turn = turn
      this.#running.add(conversation)
      this.pendingSystemPrompt = ''
      this.isChatting = true
    })
    try {
      await streamCloudChat(
        {
          messages,
          conversationId: conversation.id || undefined,
          modelId: this.selectedChatModel.value || undefined,
          enableThinking: this.enableThinking.value || undefined,
          enableWebSearch: (supportsWebSearch && this.enableWebSearch) || undefined,
          aiTool: tool ? { source: tool.source, id: tool.id } : undefined,
          replaceFrom: conversation.replaceFrom,
        },
        {
          ...followAnswer(answer),
          onConversation: (id) => {
            this.nameConversation(conversation, {
              id,
              title: conversationTitleFromText(question?.content ?? ''),
            })
            if (this.selectedAiTool === tool) this.selectedAiTool = null
          },
          onCloudTurn: (id) => {
            turn.cloudTurnId = id
          },
          onAccepted: () => {
            conversation.replaceFrom = undefined
            conversation.messages = conversation.messages.map((message) =>
              message.isUnsent ? { ...message, isUnsent: false } : message,
            )
          },
        },
        turn.controller.signal,
      )
    } catch (error) {
      // A stop has kept what was there, and the waiting message goes on waiting.
      if (turn.controller.signal.aborted) return
      this.#keepPartialAnswer(conversation)
      if (question && error instanceof ChatRequestError && error.code === 'ai_tool_not_found') {
        this.#takeBack(conversation, question)
      }
      reportChatError(error)
      await this.#sendQueued(conversation)
      return
    }
    this.#finish(conversation, answer)
    await this.#sendQueued(conversation)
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

  #finish(conversation: OpenConversation, answer: AnswerRecord) {
    const content = answer.content || (answer.generatedImage ? translations.t('generated-image') : '')
    const id = answer.messageId
    runInAction(() => {
      this.endTurn(conversation)
      if (!content) return
      const { finishedMetadata: metadata } = answer
      conversation.add({ id, role: 'assistant', content, metadata, createdAt: new Date() })
    })
    if (content) {
      void suggestFollowups(conversation, id)
      notifyCompanionActivity()
    }
    window.dispatchEvent(new Event('quenzo:ai-usage-updated'))
    void this.#reloadList()
  }

  async #sendQueued(conversation: OpenConversation) {
    const { queued } = conversation
    if (!queued) return
    conversation.queued = undefined
    const extras = queued.extras ?? (conversation === this.conversation ? this.takeExtras() : noExtras)
    await this.#ask(conversation, queued.text, extras)
  }

  /** Returns false if the answer goes on. */
  async #stop(conversation: OpenConversation): Promise<boolean> {
    const { turn } = conversation
    if (!turn) return true
    if (turn.stopAgent && !(await turn.stopAgent())) return false
    // An agent may have ended by itself meanwhile.
    if (conversation.turn !== turn) return true
    turn.controller.abort()
    this.#keepPartialAnswer(conversation)
    await this.#persistPartial(conversation, turn)
    return true
  }

  async #persistPartial({ id }: OpenConversation, turn: RunningTurn) {
    const { cloudTurnId } = turn
    if (!id || !cloudTurnId) return
    try {
      await apiClient.conversation.persistPartial.mutate({ id, cloudTurnId, content: turn.answer.content })
      void this.#reloadList()
    } catch {
      RootStore.Get(ToastPlugin).error(translations.t('save-interrupted-response-failed'))
    }
  }

  #keepPartialAnswer(conversation: OpenConversation) {
    runInAction(() => {
      const answer = this.endTurn(conversation)?.answer
      if (!answer?.hasContent) return
      const id = answer.messageId.replace(/^a-/, 'a-interrupted-')
      const { content, partialMetadata: metadata } = answer
      conversation.add({ id, role: 'assistant', content, metadata, createdAt: new Date() })
    })
  }

  /** Puts a question that was refused back into the composer, before what the user has typed since. */
  #takeBack(conversation: OpenConversation, question: ChatMessage) {
    this.selectedAiTool = null
    if (conversation !== this.conversation) return
    conversation.remove(question.id)
    if (question.extras) this.returnExtras(question.extras)
    this.input = [question.content, this.input].filter(Boolean).join('\n')
  }

  endTurn(conversation: OpenConversation): RunningTurn | undefined {
    const { turn } = conversation
    conversation.turn = undefined
    this.#running.delete(conversation)
    return turn
  }

  /** The list reports its own failures; offline it stays as it is. */
  #reloadList = () => this.conversactionList.resetAndCall().catch(() => {})
}

async function fetchConversation(id: string): Promise<OpenConversation> {
  const { messages, ...row } = await apiClient.conversation.get.query({ id })
  return new OpenConversation({ ...row, messages: messages.map(fromStoredMessage) })
}

/** The last picture that the model drew, if the question is about it. */
function earlierImage({ messages }: OpenConversation, text: string, imageCount: number) {
  const last = messages.findLast(({ metadata }) => metadata.generatedImage)
  const image = last?.metadata.generatedImage
  if (!image || imageCount > 0 || !refersToImage(text, last === messages.at(-1))) return []
  const { attachmentId, mediaType } = image
  return [
    {
      type: 'file' as const,
      mediaType,
      filename: 'generated-image',
      url: `quenzo-attachment:${attachmentId}`,
    },
  ]
}

/** Suggestions are no part of the answer: without them, nothing is missing. */
async function suggestFollowups(conversation: OpenConversation, messageId: string) {
  if (!conversation.id) return
  const followups = await apiClient.conversation.followups.mutate({ id: conversation.id }).catch(() => [])
  if (followups.length === 0) return
  conversation.update(messageId, (message) => ({ ...message, metadata: { ...message.metadata, followups } }))
}
