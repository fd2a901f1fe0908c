// Without the checking library, because screens read this too.

/** "quenzo" and "claude" are in old records. Nothing starts them any more. */
export const agentRuntimes = ['deepseek', 'pi', 'quenzo', 'codex', 'claude'] as const
export type AgentRuntime = (typeof agentRuntimes)[number]

/** What a computer lets its agents do. */
export const deviceCapabilities = [
  'file.read',
  'file.search',
  'file.write',
  'file.trash',
  'process.exec',
  'process.pty',
  'conversation.search',
  'conversation.get',
] as const
export type DeviceCapability = (typeof deviceCapabilities)[number]

export const agentCapabilities = [
  ...deviceCapabilities,
  'browser.observe',
  'browser.act',
  'desktop.observe',
  'desktop.act',
] as const

const finalStatuses = ['completed', 'failed', 'cancelled', 'interrupted'] as const
export const turnStatuses = [
  'queued',
  'running',
  'waiting_approval',
  'waiting_device',
  ...finalStatuses,
] as const
type FinalStatus = (typeof finalStatuses)[number]

export const agentErrorCodes = [
  'invalid_request',
  'unsupported_protocol',
  'runtime_unavailable',
  'runtime_incompatible',
  'device_offline',
  'device_busy',
  'permission_denied',
  'approval_expired',
  'stale_executor',
  'sequence_gap',
  'output_limit',
  'timeout',
  'cancelled',
  'interrupted',
  'internal_error',
] as const
export type AgentErrorCode = (typeof agentErrorCodes)[number]

export const approvalDecisions = ['deny', 'allow_once', 'allow_session'] as const
export type ApprovalDecision = (typeof approvalDecisions)[number]

/** The status with which an event ends its turn, or undefined if the turn goes on. */
export function finalStatusOf(event: { type: string; payload: object }): FinalStatus | undefined {
  if (event.type !== 'turn.status' || !('status' in event.payload)) return undefined
  const { status } = event.payload
  return finalStatuses.find((final) => final === status)
}
