import type { AgentEventOf } from '../../contracts/agents/agentEvent.ts'
import type { ApprovalRequest, ApprovalResolution } from '../../contracts/agents/fields.ts'
import type { ApprovalDecision, DeviceCapability } from '../../contracts/agents/vocabulary.ts'
import { whenWritingPauses } from '../../platform/isWriting.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { translations } from '../../texts/translations.ts'
import { ApprovalView } from './ApprovalView.tsx'

interface ApprovalInput {
  request: ApprovalRequest
  reason: string
  /** Also offers to allow it for the whole session. */
  allowSession?: boolean
  /** Milliseconds until the request expires. */
  lifetimeMs: number
}

/** Milliseconds that a request may wait, whatever it says itself. */
const longestLifetime = 300_000

/** Why a request is withdrawn that nobody has decided in time. */
const expired = 'expired'

const titleKeys: Partial<Record<DeviceCapability, string>> = {
  'process.exec': 'agent-command-approval-required',
  'file.write': 'agent-file-approval-required',
  'file.trash': 'agent-file-approval-required',
}

/** Open requests, with the controllers that withdraw them. */
const waiting = new Map<string, AbortController>()
let queue: Promise<unknown> = Promise.resolve()

/**
 * Asks the user to approve a request. Shows one request at a time. Denies it when it expires, and resolves to undefined if
 * the turn has ended or the request was decided on another device.
 */
export function requestLocalApproval(
  input: ApprovalInput,
  signal?: AbortSignal,
): Promise<ApprovalDecision | undefined> {
  const { requestId } = input.request
  const withdrawal = new AbortController()
  waiting.set(requestId, withdrawal)
  const expiry = setTimeout(() => withdrawal.abort(expired), Math.min(input.lifetimeMs, longestLifetime))
  const ended = signal ? AbortSignal.any([signal, withdrawal.signal]) : withdrawal.signal
  const answer = queue.then(() => ask(input, ended))
  queue = answer
  return answer.finally(() => {
    clearTimeout(expiry)
    waiting.delete(requestId)
  })
}

interface Asked {
  /** Where the user decides: on the agent's computer, or on another device. */
  source: 'local' | 'remote'
  allowSession?: boolean
  signal: AbortSignal
}

/** Asks the user about an agent's request. Returns what the agent is to be told, or undefined if nothing was decided here. */
export async function resolveApproval(
  event: AgentEventOf<'approval.requested'>,
  { source, allowSession, signal }: Asked,
): Promise<ApprovalResolution | undefined> {
  const { request, requestDigest, reason } = event.payload
  const { requestId, turnId, executorEpoch } = request
  const lifetimeMs = approvalLifetime(event)
  const decision = await requestLocalApproval({ request, reason, allowSession, lifetimeMs }, signal)
  if (!decision) return undefined
  const decidedAt = new Date().toISOString()
  return { requestId, turnId, executorEpoch, requestDigest, decision, source, decidedAt }
}

/** Closes the dialog of a request that was decided on another device. */
export const withdrawApproval = (requestId: string) => waiting.get(requestId)?.abort()

/** The lifetime of a request. Compares two times of the agent's computer, whose clock may differ from this one. */
export const approvalLifetime = ({ createdAt, payload }: AgentEventOf<'approval.requested'>) =>
  Date.parse(payload.expiresAt) - Date.parse(createdAt)

async function ask(
  { request, reason, allowSession = true }: ApprovalInput,
  ended: AbortSignal,
): Promise<ApprovalDecision | undefined> {
  // Agents go on waiting for an answer to a request that has expired.
  const undecided = () => (ended.reason === expired ? 'deny' : undefined)
  const decision = Promise.withResolvers<ApprovalDecision | undefined>()
  ended.addEventListener('abort', () => decision.resolve(undecided()), { once: true })
  try {
    await whenWritingPauses()
    const close = await RootStore.Get(DialogStore).showNext(
      {
        title: translations.t(titleKeys[request.capability] ?? 'agent-approval-required'),
        size: 'lg',
        noPadding: true,
        content: <ApprovalView {...{ request, reason, allowSession }} onDecide={decision.resolve} />,
        onClose: () => decision.resolve('deny'),
      },
      ended,
    )
    return await decision.promise.finally(close)
  } catch {
    return undecided()
  }
}
