import { runInAction } from 'mobx'
import type { AgentEventOf } from '../../contracts/agents/agentEvent.ts'
import type { AgentBridge } from '../../contracts/agents/desktopBridge.ts'
import { turnMessageIds } from '../../contracts/agents/desktopDevice.ts'
import { getHarness, type HarnessId, isHarnessId } from '../../contracts/agents/harnesses.ts'
import { finalStatusOf } from '../../contracts/agents/vocabulary.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import type { AgentHost } from '../../stores/ai/AgentHost.ts'
import { AnswerRecord } from '../../stores/ai/AnswerRecord.ts'
import type { ChatMessage } from '../../stores/ai/ChatMessage.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import type { Question } from '../../stores/ai/Question.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { event as appEvents } from '../../transport/event.ts'
import { resolveApproval, withdrawApproval } from '../approvals/requestLocalApproval.tsx'
import { localCredentials } from './AgentCredentials.ts'
import { applyLocalAgentEvent } from './applyLocalAgentEvent.ts'
import { ensureDesktopDeviceId } from './ensureDesktopDeviceId.ts'
import { HarnessSessions } from './HarnessSessions.ts'
import { isDeleted, nameConversation } from './nameConversation.ts'
import { OrderedAgentEventReceiver } from './OrderedAgentEventReceiver.ts'
import { startRun } from './startRun.ts'
import { markRunning } from './turnsOfPage.ts'
import { UnfinishedTexts } from './UnfinishedTexts.ts'
import { createRunLog } from './waitingEvents.ts'

const sessions = new HarnessSessions(localCredentials)

appEvents.on('user:signout', () => {
  const bridge = agentBridge()
  if (bridge) void sessions.signOut(bridge)
})

/** Closes idle harness sessions. */
export function disposeLocalAgentSessions() {
  const bridge = agentBridge()
  if (bridge) sessions.dispose(bridge)
}

/** Runs a question on this computer. Never rejects: a failed question returns to the composer. */
export const askLocalAgent = (host: AgentHost, conversation: OpenConversation, question: Question) =>
  new LocalRun(host, conversation, question).start()

/** The run of one question on this computer. */
class LocalRun {
  readonly #host: AgentHost
  readonly #conversation: OpenConversation
  readonly #question: Question
  #message: ChatMessage
  #sessionId = ''
  #turnId = ''
  /** Whether the question is on its way to the service, or there. */
  #isSent = false
  #isStopped = false
  #hasRecord = true
  #stopping: Promise<boolean> | undefined
  /** Stores the text streamed so far, as the agent may send no more snapshots. */
  #recordWords = () => {}
  #answer = new AnswerRecord()

  constructor(host: AgentHost, conversation: OpenConversation, question: Question) {
    this.#host = host
    this.#conversation = conversation
    this.#question = question
    const id = `local-user-pending-${randomUuid()}`
    const names = question.files.map(({ name }) => `📎 ${name}`)
    const content = [question.text, ...names].filter(Boolean).join('\n')
    this.#message = { id, role: 'user', content, metadata: {}, createdAt: new Date() }
  }

  async start() {
    const conversation = this.#conversation
    conversation.add(this.#message)
    this.#show(this.#answer)
    const bridge = agentBridge()
    try {
      if (!bridge) throw new Error('Quenzo Desktop is required for local Agent runtimes')
      await this.#run(bridge)
    } catch (error) {
      if (bridge && this.#sessionId) sessions.end(bridge, this.#sessionId)
      if (this.#turnId) apiClient.agentRun.interrupt.mutate({ turnId: this.#turnId }).catch(() => {})
      await this.#stopping
      // Don't send the waiting question: it would fail too, and the returned files would be sent with it.
      if (!this.#isStopped) {
        const isGone = await isDeleted(conversation, error)
        runInAction(() => {
          if (this.#answer.hasContent) {
            // It may have changed files, and would do so again if the question were sent twice.
            conversation.end(this.#answer, 'partial')
            conversation.giveAllBack()
          } else {
            this.#giveBack()
          }
          if (isGone) this.#host.leaveDeleted(conversation)
        })
        RootStore.Get(ToastPlugin).error(errorMessage(error))
        return
      }
      // It was on its way when it was stopped, and did not arrive.
      if (this.#isSent && !this.#turnId && this.#hasRecord) this.#giveBack()
    }
    if (this.#hasRecord) await this.#host.continueAfter(conversation)
  }

  #giveBack() {
    this.#conversation.giveBack(this.#question, { answer: this.#answer, messageId: this.#message.id })
  }

  #show(answer: AnswerRecord) {
    this.#answer = answer
    const stop = () => {
      this.#stopping = this.#stop()
      return this.#stopping
    }
    this.#conversation.begin({ answer, stop, abandon: () => this.#abandon() })
  }

  /** Ends the run if its conversation was deleted, because the user could no longer see or stop it. */
  #abandon() {
    const bridge = agentBridge()
    if (this.#isStopped || !bridge) return
    this.#isStopped = true
    this.#hasRecord = false
    if (this.#sessionId) sessions.end(bridge, this.#sessionId)
  }

  #checkStopped() {
    if (this.#isStopped) throw new Error('Stopped')
  }

  async #run(bridge: AgentBridge) {
    const [host, conversation] = [this.#host, this.#conversation]
    const { text, runtime, files, codex } = this.#question
    if (!isHarnessId(runtime)) throw new Error('Harness is unavailable')
    const modelId = runtime === 'codex' ? undefined : await this.#chatModel()
    const conversationId = await nameConversation(host, conversation, text || (files[0]?.name ?? ''), runtime)
    const deviceId = await ensureDesktopDeviceId()
    this.#checkStopped()
    const { sessionId } = await sessions.open(bridge, { runtime, conversationId, deviceId, modelId })
    this.#sessionId = sessionId
    this.#checkStopped()

    const { challenge } = await apiClient.desktopDevice.localRunChallenge.mutate({ deviceId })
    const { signature } = await bridge.signAgentChallenge(challenge)
    this.#checkStopped()
    this.#isSent = true
    const turn = await startRun({
      conversationId,
      runtime,
      executor: { kind: 'device', deviceId },
      input: this.#message.content,
      localProof: { challenge, signature },
    })
    this.#turnId = turn.id
    conversation.asking = undefined
    const ids = turnMessageIds(turn.id, false)
    const pendingId = this.#message.id
    this.#message = { ...this.#message, id: ids.question }
    runInAction(() => {
      // Its first answer was lost, and the conversation has been read since.
      conversation.remove(ids.question)
      conversation.update(pendingId, () => this.#message)
      if (!this.#isStopped) this.#show(new AnswerRecord(ids.answer))
    })
    this.#checkStopped()

    const log = createRunLog(turn.id)
    const texts = new UnfinishedTexts()
    let lastSequence = 0
    this.#recordWords = () => {
      for (const event of texts.take(lastSequence)) if (this.#hasRecord) log.add(event)
    }
    const over = new AbortController()
    const receiver = new OrderedAgentEventReceiver((event) => {
      texts.hear(event)
      if (event.delivery === 'durable') {
        lastSequence = event.sequence
        if (this.#hasRecord) log.add(event)
      }
      runInAction(() => applyLocalAgentEvent(this.#answer, event))
      if (event.type === 'approval.requested') void this.#askUser(bridge, runtime, event, over.signal)
      if (event.type === 'approval.resolved') withdrawApproval(event.payload.requestId)
    })
    const stopListening = bridge.onAgentEvent((heard) => {
      if (heard.sessionId === sessionId && heard.event.turnId === turn.id) receiver.receive(heard.event)
    })
    const markOver = markRunning({ sessionId, turnId: turn.id })
    try {
      const { terminalEvent } = await bridge.startAgentTurn({
        sessionId,
        conversationId,
        turnId: turn.id,
        executorEpoch: turn.executorEpoch,
        input: text || translations.t('agent-attachment-default-prompt'),
        attachments: files.map(({ kind, path, name, mediaType }) => ({ kind, path, name, mediaType })),
        ...(modelId
          ? { model: JSON.stringify(['quenzo-account', modelId]), serviceTier: codex.serviceTier }
          : codex),
      })
      await receiver.finish(terminalEvent)
      if (terminalEvent && finalStatusOf(terminalEvent) === 'completed') sessions.release(sessionId)
      else sessions.end(bridge, sessionId)
    } finally {
      over.abort()
      stopListening()
      this.#recordWords()
      // Don't wait: the service may be unreachable for long. The agent has done its work, so the question must not return
      // to the composer, where it could be sent twice.
      conversation.unsentRecords++
      void log.drain().then((isRecorded) => {
        conversation.unsentRecords--
        markOver()
        if (!isRecorded) RootStore.Get(ToastPlugin).error(translations.t('agent-record-missing'))
      })
    }
    // If stopping has failed, the run ends here as usual.
    await this.#stopping
    if (this.#isStopped) return
    conversation.end(this.#answer, 'whole')
  }

  /** Returns the account's chat model, which DeepSeek and Pi use. */
  async #chatModel(): Promise<string> {
    const { id } = this.#question.model
    await this.#host.loadChatModels()
    if (this.#host.chatModels.some((model) => model.id === id)) return id
    throw new Error(translations.t('harness-model-required'))
  }

  async #askUser(
    bridge: AgentBridge,
    runtime: HarnessId,
    event: AgentEventOf<'approval.requested'>,
    signal: AbortSignal,
  ) {
    const allowSession = getHarness(runtime)?.capabilities.approvals.includes('allow_session')
    const resolution = await resolveApproval(event, { source: 'local', allowSession, signal })
    if (!resolution) return
    await bridge.resolveAgentApproval({ sessionId: this.#sessionId, resolution }).catch(console.error)
  }

  /** Returns false if stopping has failed and the run continues. */
  async #stop(): Promise<boolean> {
    this.#isStopped = true
    const bridge = agentBridge()
    if (!bridge || !this.#isSent) {
      // The service has never heard of it, so a reload would lose it.
      this.#giveBack()
      return true
    }
    if (!this.#turnId) {
      // The service may store it. In the composer, it would be sent twice.
      this.#conversation.end(this.#answer, 'partial')
      return true
    }
    this.#recordWords()
    const [, interrupted] = await Promise.allSettled([
      bridge.cancelAgentTurn(this.#sessionId),
      apiClient.agentRun.interrupt.mutate({ turnId: this.#turnId }),
    ])
    if (interrupted.status === 'fulfilled') {
      sessions.end(bridge, this.#sessionId)
      this.#conversation.end(this.#answer, 'partial')
      return true
    }
    this.#isStopped = false
    RootStore.Get(ToastPlugin).error(translations.t('agent-stop-failed'))
    return false
  }
}
