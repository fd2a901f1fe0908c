import { z } from 'zod'
import { questionIds } from '../../../src/contracts/ai/aiInputs.ts'
import { referenceTitle } from '../../../src/contracts/ai/referenceTitle.ts'

const text = z.object({ type: z.literal('text'), text: z.string() })
const file = z.object({
  type: z.literal('file'),
  mediaType: z.string().max(200),
  filename: z.string().max(500),
  url: z.string(),
})
const references = z.object({
  type: z.literal('data-references'),
  data: z.array(z.object({ id: z.string().max(100), title: z.string().transform(referenceTitle) })).max(500),
})
const generatedImage = z.object({ type: z.literal('data-generated-image') }).transform(() => undefined)

const message = z.object({
  id: z.string().min(1).max(200),
  role: z.enum(['system', 'user', 'assistant']),
  isStored: z.boolean().optional(),
  parts: z
    .array(z.discriminatedUnion('type', [text, file, references, generatedImage]))
    .transform((parts) => parts.filter((part) => part !== undefined)),
})

/** What a client sends with a question. */
export const chatRequest = z.object({
  messages: z.array(message).min(1).max(20_000),
  conversationId: z.string().optional(),
  turnId: z.uuid().optional(),
  modelId: z.string().optional(),
  today: z.string().max(100).optional(),
  enableThinking: z.boolean().optional(),
  enableWebSearch: z.boolean().optional(),
  hasFewConnections: z.boolean().optional(),
  aiTool: z.object({ source: z.enum(['builtin', 'custom']), id: z.string() }).optional(),
  replaces: questionIds.default([]),
})

export type ChatQuestion = z.output<typeof chatRequest>
export type SentMessage = z.output<typeof message>
