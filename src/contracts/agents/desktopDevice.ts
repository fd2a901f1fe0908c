/** A computer of the user with the desktop application. */
export interface DesktopDevice {
  id: string
  name: string
  /** "darwin", "win32", "linux" or another system. */
  platform: string
  /** Whether the user's other devices may start agents on it. */
  remoteAccessEnabled: boolean
  revokedAt: Date | null
}

/** A turn as the service has recorded it. */
export interface AgentRunTurn {
  id: string
  executorEpoch: number
}

/** The message of a turn's question, and that of its answer: the same in the service and in the client. */
export const turnMessageIds = (turnId: string, isRemote: boolean) => {
  const place = isRemote ? 'remote' : 'local'
  return { question: `${place}-user-${turnId}`, answer: `${place}-assistant-${turnId}` }
}
