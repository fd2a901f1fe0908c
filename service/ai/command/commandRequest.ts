import { z } from 'zod'

const tool = z.enum(['generate', 'edit', 'comment'])

const part = z.looseObject({ type: z.string(), text: z.string().optional() })

/** What a client sends with a command on a note's text. */
export const commandRequest = z.object({
  ctx: z.object({ toolName: tool.nullish() }),
  messages: z.array(z.object({ role: z.enum(['user', 'assistant']), parts: z.array(part) })).min(1),
  modelId: z.string().optional(),
  editorContext: z.object({
    documentText: z.string(),
    hasSelection: z.boolean(),
    preferredLocale: z.string().max(50).optional(),
    selectedText: z.string(),
  }),
})

export type Command = z.output<typeof commandRequest>
