import { runInAction } from 'mobx'
import type { ChatGeneratedImage } from '../../contracts/ai/chat.ts'
import type { ChatCallbacks } from '../../transport/chat/streamCloudChat.ts'
import type { AnswerRecord } from './AnswerRecord.ts'
import { isChatGeneratedImage } from './storedMessage.ts'

type AnswerCallbacks = Pick<
  ChatCallbacks,
  'onText' | 'onToolCall' | 'onToolInput' | 'onToolResult' | 'onReasoning'
>

/** Callbacks that write an answer down while it arrives. */
export function followAnswer(answer: AnswerRecord): AnswerCallbacks {
  const start = Date.now()
  let reasoningStart: number | undefined
  const inAction =
    <Args extends unknown[]>(write: (...args: Args) => void) =>
    (...args: Args) =>
      runInAction(() => write(...args))

  return {
    onReasoning: inAction((text) => {
      reasoningStart ??= Date.now()
      answer.reasoning = text
      answer.reasoningDuration = Date.now() - reasoningStart
    }),
    onText: inAction((delta) => {
      if (!answer.content) {
        answer.fristCharDelay = Date.now() - start
        if (reasoningStart) answer.reasoningDuration = Date.now() - reasoningStart
      }
      answer.content += delta
    }),
    onToolCall: inAction((call) => {
      answer.toolCalls = [...answer.toolCalls, call]
      answer.toolcall = [...answer.toolcall, call.toolName]
    }),
    onToolInput: inAction((id, args) => {
      answer.toolCalls = answer.toolCalls.map((call) => (call.toolCallId === id ? { ...call, args } : call))
    }),
    onToolResult: inAction(({ toolCallId, result }) => {
      const call = answer.toolCalls.find((other) => other.toolCallId === toolCallId)
      const toolName = call?.toolName ?? ''
      answer.toolResults = [...answer.toolResults, { toolCallId, toolName, args: call?.args, result }]
      const image = toolName === 'image_generate' && generatedImage(result)
      if (image) answer.generatedImages = [...answer.generatedImages, image]
    }),
  }
}

function generatedImage(result: unknown): ChatGeneratedImage | undefined {
  if (!isChatGeneratedImage(result) || !('kind' in result) || result.kind !== 'generated-image')
    return undefined
  const { attachmentId, url, mediaType, prompt, revisedPrompt, size } = result
  return {
    attachmentId,
    url,
    mediaType,
    prompt,
    ...(typeof revisedPrompt === 'string' && { revisedPrompt }),
    ...(typeof size === 'number' && { size }),
  }
}
