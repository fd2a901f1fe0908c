import type { ModelTool } from '../models/ModelMessage.ts'

/** Something that a model can do during an answer. */
export interface ChatTool {
  name: string
  description: string
  parameters: object
  /** How to use it, in the words of a system prompt. */
  rule?: string
  run: (input: Record<string, unknown>, signal: AbortSignal) => Promise<unknown>
}

export const toModelTool = ({ name, description, parameters }: ChatTool): ModelTool => ({
  type: 'function',
  function: { name, description, parameters },
})
