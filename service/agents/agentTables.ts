import type { AgentRuntime } from '../../src/contracts/agents/vocabulary.ts'
import type { Flag } from '../database/columns.ts'

/** A computer with the desktop application. */
interface DesktopDeviceTable {
  id: string
  ownerId: string
  /** SPKI in base64url. The same key is the same computer. */
  publicKey: string
  name: string
  platform: string
  remoteAccessEnabled: Flag
  revokedAt: number | null
  createdAt: number
}

/** What a harness remembers a conversation by. */
interface AgentBindingTable {
  conversationId: string
  deviceId: string
  runtime: AgentRuntime
  bindingId: string
}

/** One question to an agent on a computer, with all that it does to answer. */
interface AgentTurnTable {
  id: string
  ownerId: string
  conversationId: string
  deviceId: string
  /** Chosen by the client, so that a repeated request starts nothing twice. */
  clientMessageId: string
  runtime: AgentRuntime
  /** Whether it was started from another device than the computer. */
  isRemote: Flag
  createdAt: number
  /** When the relay has handed it to the computer. */
  startedAt: number | null
  /** The event that ended it. */
  endJson: string | null
  endedAt: number | null
}

interface AgentEventTable {
  turnId: string
  eventId: string
  sequence: number
  type: string
  eventJson: string
}

export interface AgentTables {
  desktopDevice: DesktopDeviceTable
  agentBinding: AgentBindingTable
  agentTurn: AgentTurnTable
  agentEvent: AgentEventTable
}
