import type { AgentEvent } from '../../contracts/agents/agentEvent.ts'
import type { AnswerRecord } from '../../stores/ai/AnswerRecord.ts'

/** Events that the activity panel doesn't show. */
const hiddenTypes = new Set<AgentEvent['type']>(['reasoning.delta', 'usage.recorded', 'checkpoint.created'])

/** Adds an event to the answer. Call it in a MobX action, so that views don't render half of the changes. */
export function applyLocalAgentEvent(answer: AnswerRecord, event: AgentEvent) {
  if (event.visibility === 'user' && !hiddenTypes.has(event.type)) {
    answer.agentEvents = [...answer.agentEvents, event]
  }
  switch (event.type) {
    case 'assistant.text.delta': {
      const { delta, phase } = event.payload
      if (phase !== 'commentary')
        setText(answer, event.itemId, (answer.agentTexts.get(event.itemId) ?? '') + delta)
      break
    }
    case 'assistant.text.snapshot':
      if (event.payload.phase !== 'commentary') setText(answer, event.itemId, event.payload.text)
      break
    case 'tool.started': {
      const { requestId: toolCallId, toolName } = event.payload
      answer.toolcall = [...answer.toolcall, toolName]
      answer.toolCalls = [...answer.toolCalls, { toolCallId, toolName, args: {} }]
      break
    }
    case 'tool.completed':
      addResult(answer, event.payload, event.payload.result)
      break
    case 'tool.failed':
      addResult(answer, event.payload, { error: event.payload.message, code: event.payload.code })
      break
    case 'reasoning.delta':
      answer.reasoning += event.payload.delta
      break
    case 'reasoning.summary':
      answer.reasoning = event.payload.text
      break
    case 'usage.recorded': {
      const { inputTokens: promptTokens, outputTokens: completionTokens } = event.payload
      answer.usage = { promptTokens, completionTokens, totalTokens: promptTokens + completionTokens }
      break
    }
  }
}

/** Updates an item's text without changing the order of items. */
function setText(answer: AnswerRecord, itemId: string, text: string) {
  answer.agentTexts.set(itemId, text)
  answer.content = [...answer.agentTexts.values()].filter(Boolean).join('\n\n')
}

function addResult(
  answer: AnswerRecord,
  { requestId: toolCallId, toolName }: { requestId: string; toolName: string },
  result: unknown,
) {
  const args = answer.toolCalls.find((call) => call.toolCallId === toolCallId)?.args
  answer.toolResults = [...answer.toolResults, { toolCallId, toolName, args, result }]
}
