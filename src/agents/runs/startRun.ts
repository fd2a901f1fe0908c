import type { AgentRunTurn } from '../../contracts/agents/desktopDevice.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { apiClient } from '../../transport/apiClient.ts'

type NewRun = Omit<Parameters<typeof apiClient.agentRun.start.mutate>[0], 'clientMessageId'>

/** The ids of questions whose answer was lost, by what they ask. */
const lost = new Map<string, string>()

/** Stores a question for an agent. Asked again after a lost answer, it has the same id, and is there once. */
export async function startRun({ localProof, ...run }: NewRun): Promise<AgentRunTurn> {
  const question = JSON.stringify(run)
  const clientMessageId = lost.get(question) ?? randomUuid()
  // Somebody who stops it and asks the same words at once begins another run.
  lost.delete(question)
  try {
    return await apiClient.agentRun.start.mutate({ ...run, clientMessageId, localProof })
  } catch (error) {
    lost.set(question, clientMessageId)
    throw error
  }
}
