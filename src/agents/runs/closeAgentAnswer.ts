import { runInAction } from 'mobx'
import type { AgentHost } from '../../stores/ai/AgentHost.ts'
import type { AnswerRecord } from '../../stores/ai/AnswerRecord.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'

/** The finished answer takes the place of the one on its way. */
export function closeAgentAnswer(host: AgentHost, conversation: OpenConversation, answer: AnswerRecord) {
  const { messageId: id, content, toolCalls, toolResults, usage, agentEvents, reasoning } = answer
  const metadata = { toolCalls, toolResults, usage, agentEvents, reasoning }
  runInAction(() => {
    host.endTurn(conversation)
    if (!content && agentEvents.length === 0) return
    conversation.add({ id, role: 'assistant', content, metadata, createdAt: new Date() })
  })
}
