import { runInAction, when } from 'mobx'
import type { AgentEvent, AgentEventOf } from '../../contracts/agents/agentEvent.ts'
import { turnMessageIds } from '../../contracts/agents/desktopDevice.ts'
import { isHarnessId } from '../../contracts/agents/harnesses.ts'
import { finalStatusOf } from '../../contracts/agents/vocabulary.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { sleep } from '../../platform/sleep.ts'
import type { AgentHost } from '../../stores/ai/AgentHost.ts'
import { AnswerRecord } from '../../stores/ai/AnswerRecord.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import type { Question } from '../../stores/ai/Question.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { approvalLifetime, resolveApproval, withdrawApproval } from '../approvals/requestLocalApproval.tsx'
import { FollowedTurn } from './FollowedTurn.ts'
import { isDeleted, nameConversation } from './nameConversation.ts'
import { startRun } from './startRun.ts'

interface TurnKeys {
  conversationId: string
  turnId: string
  executorEpoch: number
}

const followed = new Map<string, FollowedTurn>()
/** Turns that have ended or were stopped here. Late events are ignored. */
const over = new Set<string>()
/** Controllers that close a turn's approval dialogs when it ends. */
const asking = new Map<string, AbortController>()
const asked = new Set<string>()
/** Requests whose decision has reached the agent. */
const resolved = new Set<string>()

/** The interval for resending a decision, in milliseconds. */
const repeatAfter = 3000
/** How long to wait for a computer, in milliseconds. It reconnects by itself, for example after a restart of the service. */
const patience = 5000

/** The message that requests missed events. */
export const resume = { kind: 'resume', payload: { lastAckSequence: 0, lastDurableSequence: 0 } } as const

/** Whether a remote run is active, which needs the connection. */
export const isFollowingRemoteTurn = () => followed.size > 0

/** Runs a question on another computer. Never rejects: a failed question returns to the composer. */
export async function askRemoteAgent(host: AgentHost, conversation: OpenConversation, question: Question) {
  const { text, runtime, deviceId } = question
  const stopping = new AbortController()
  const { signal } = stopping
  const answer = new AnswerRecord()
  const abandon = () => stopping.abort()
  const stop = async () => {
    stopping.abort()
    conversation.end(answer, 'partial')
    return true
  }
  let messageId: string = randomUuid()
  const giveBack = (shown: AnswerRecord) => {
    // After a stop, the waiting question may be sent next.
    if (signal.aborted) conversation.giveBack(question, { answer: shown, messageId })
    else conversation.giveAllBack(question, { answer: shown, messageId })
  }
  runInAction(() => {
    conversation.add({ id: messageId, role: 'user', content: text, metadata: {}, createdAt: new Date() })
    conversation.begin({ answer, stop, abandon })
  })
  const executor = { kind: 'device', deviceId } as const
  let turnId = ''
  try {
    const send = await reachComputer(host, deviceId, signal)
    if (!send) {
      giveBack(answer)
      if (signal.aborted) return
      return host.remoteAgentDeviceId === deviceId ? sayOffline(host) : keepFromOthers(host)
    }
    if (!isHarnessId(runtime) || !host.remoteAgentRuntimes.includes(runtime)) {
      throw new Error(translations.t('desktop-runtime-unavailable'))
    }
    const conversationId = await nameConversation(host, conversation, text, runtime)
    const turn = await startRun({ conversationId, runtime, executor, input: text })
    turnId = turn.id
    conversation.asking = undefined
    const keys = { conversationId, turnId, executorEpoch: turn.executorEpoch }
    runInAction(() => {
      const { question: id } = turnMessageIds(turnId, true)
      // Its first answer was lost, and the conversation has been read since.
      conversation.remove(id)
      conversation.update(messageId, (message) => ({ ...message, id }))
      messageId = id
      if (!signal.aborted) follow(host, conversation, keys).question = question
    })
    if (signal.aborted) {
      await apiClient.agentRun.interrupt.mutate({ turnId })
      return
    }
    await send({ kind: 'turn.start', ...keys, payload: { runtime, executor, input: text } })
  } catch (error) {
    const shown = followed.get(turnId)?.answer ?? answer
    // A stopped question stays in the conversation if the service has stored it.
    const isStored = turnId !== '' && (signal.aborted || over.has(turnId))
    if (turnId) {
      forget(turnId)
      apiClient.agentRun.interrupt.mutate({ turnId }).catch(() => {})
    }
    if (isStored) return
    const isGone = await isDeleted(conversation, error)
    runInAction(() => {
      giveBack(shown)
      if (isGone) host.leaveDeleted(conversation)
    })
    if (signal.aborted) return
    RootStore.Get(ToastPlugin).error(errorMessage(error))
  }
}

/** Returns the function that sends to a computer, or undefined if it is offline. Reconnects first if necessary. */
async function reachComputer(host: AgentHost, deviceId: string, signal: AbortSignal) {
  // It says what it offers some time after it has come.
  const isThere = () =>
    host.remoteAgentOnline && host.remoteAgentDeviceId === deviceId && host.remoteAgentRuntimes.length > 0
  if (!deviceId) return undefined
  if (!isThere()) {
    await host.remoteAgentSend?.(resume)
    await when(isThere, { timeout: patience, signal }).catch(() => {})
  }
  return isThere() ? host.remoteAgentSend : undefined
}

/** The message offers to use the cloud instead, as `RunLocationPicker` is hidden while the computer is offline. */
function sayOffline(host: AgentHost, message = translations.t('desktop-agent-offline')) {
  const chooseCloud = () => host.selectRemoteAgentRuntime('cloud')
  RootStore.Get(ToastPlugin).errorAction(message, translations.t('use-cloud-ai'), chooseCloud)
}

/**
 * For words that were meant for a computer whose place another one takes, or the cloud: that would answer them without their
 * writer's knowing. They are for the cloud until an agent is chosen again.
 */
export function keepFromOthers(host: AgentHost) {
  if (host.selectedAgentRuntime.value === 'cloud') return
  host.selectRemoteAgentRuntime('cloud')
  // Nobody need be looking at the page just then.
  RootStore.Get(ToastPlugin).lastingError(translations.t('desktop-agent-offline'))
}

function follow(host: AgentHost, conversation: OpenConversation, keys: TurnKeys): FollowedTurn {
  const { turnId } = keys
  const turn = new FollowedTurn(turnId, conversation)
  followed.set(turnId, turn)
  conversation.begin({
    answer: turn.answer,
    abandon: () => leave(turnId),
    async stop() {
      forget(turnId)
      conversation.end(turn.answer, 'partial')
      const cancel = { kind: 'turn.cancel', ...keys, payload: { reason: 'user_requested' } } as const
      // The service forwards the stop to the computer, or ends the turn without it.
      const interrupt = () => apiClient.agentRun.interrupt.mutate({ turnId })
      const { remoteAgentOnline, remoteAgentSend: send } = host
      void (remoteAgentOnline && send ? send(cancel).catch(interrupt) : interrupt()).catch(console.error)
      return true
    },
  })
  return turn
}

function forget(turnId: string) {
  over.add(turnId)
  leave(turnId)
}

function leave(turnId: string) {
  followed.delete(turnId)
  asking.get(turnId)?.abort()
  asking.delete(turnId)
}

/** Called on sign-out. Closes all approval dialogs, which the next user must not see. */
export function leaveRemoteTurns() {
  for (const turnId of [...followed.keys(), ...asking.keys()]) leave(turnId)
  asked.clear()
  resolved.clear()
}

/** Handles an event of any turn on the user's computers. */
export async function receiveRemoteAgentEvent(host: AgentHost, event: AgentEvent) {
  const { turnId } = event
  if (event.type === 'approval.resolved') {
    resolved.add(event.payload.requestId)
    withdrawApproval(event.payload.requestId)
  }
  if (over.has(turnId)) return
  if (event.type === 'approval.requested') void askUser(host, event)
  const isEnd = finalStatusOf(event) !== undefined
  const turn = followed.get(turnId) ?? takeUp(host, event, isEnd)
  turn?.receive(event)
  if (!isEnd) return
  forget(turnId)
  if (turn && event.delivery === 'durable' && turn.through === event.sequence) {
    turn.conversation.end(turn.answer, 'whole')
    await host.continueAfter(turn.conversation)
    return
  }
  // This page has missed events, so reload the answer from the service.
  const conversation = turn?.conversation ?? openConversationOf(host, event)
  if (!conversation || isStored(conversation, event)) return
  if (turn) conversation.end(turn.answer, 'partial')
  // If that fails, the waiting question would wait for ever.
  await host.reloadConversation(conversation).catch(console.error)
  await host.continueAfter(conversation)
}

const openConversationOf = ({ conversation }: AgentHost, { conversationId }: AgentEvent) =>
  conversation?.id === conversationId ? conversation : undefined

const isStored = ({ messages }: OpenConversation, { eventId }: AgentEvent) =>
  messages.some(({ metadata }) => metadata.agentEvents?.some((stored) => stored.eventId === eventId))

/** Continues to show a run in the open conversation after a reload, or if another device has started it. */
function takeUp(host: AgentHost, event: AgentEvent, isEnd: boolean): FollowedTurn | undefined {
  const conversation = openConversationOf(host, event)
  if (!conversation || conversation.run || isEnd) return undefined
  const { conversationId, turnId, executorEpoch } = event
  return runInAction(() => {
    conversation.remove(turnMessageIds(turnId, true).answer)
    return follow(host, conversation, { conversationId, turnId, executorEpoch })
  })
}

async function askUser(host: AgentHost, event: AgentEventOf<'approval.requested'>) {
  const { request, remoteApprovalAllowed } = event.payload
  const { requestId } = request
  if (!remoteApprovalAllowed || asked.has(requestId)) return
  asked.add(requestId)
  const { conversationId, turnId, executorEpoch } = event
  const ended = asking.get(turnId) ?? new AbortController()
  asking.set(turnId, ended)
  const expiresAt = Date.now() + approvalLifetime(event)
  const payload = await resolveApproval(event, { source: 'remote', signal: ended.signal })
  if (!payload) return
  const isOpen = () => !resolved.has(requestId) && !ended.signal.aborted
  // If nobody has decided in time, the phone may have slept: first it hears what was decided elsewhere.
  if (Date.now() >= expiresAt) await sleep(repeatAfter)
  if (!isOpen()) return
  const body = { kind: 'approval.resolve', conversationId, turnId, executorEpoch, payload } as const
  // Repeat it until confirmed: a lost connection can go unnoticed, and the agent would keep waiting.
  do {
    await host.remoteAgentSend?.(body).catch((error) => console.warn('Not sent to the agent:', error))
    await sleep(repeatAfter)
  } while (isOpen() && Date.now() < expiresAt)
}

/** A conversation may have gone on on another computer. */
const deviceOf = ({ question, conversation }: FollowedTurn) =>
  question?.deviceId ?? conversation.agentDeviceId

/** Ends this page's runs on the connected computer if the relay can't reach it. */
export function handleRemoteAgentRelayError(host: AgentHost, code: string, message: string) {
  const lost = [...followed].filter(([, turn]) => deviceOf(turn) === host.remoteAgentDeviceId)
  if (!['device_offline', 'device_busy', 'permission_denied'].includes(code) || lost.length === 0) return
  for (const [turnId, { conversation, answer, question }] of lost) {
    forget(turnId)
    apiClient.agentRun.interrupt.mutate({ turnId }).catch(() => {})
    const messageId = turnMessageIds(turnId, true).question
    if (question && !answer.hasContent) conversation.giveAllBack(question, { answer, messageId })
    else {
      conversation.end(answer, 'partial')
      conversation.giveAllBack()
    }
  }
  if (code === 'device_offline') sayOffline(host, message || undefined)
  else RootStore.Get(ToastPlugin).error(message || translations.t('desktop-agent-offline'))
}
