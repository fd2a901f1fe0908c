import type { Descendant } from 'platejs'
import { z } from 'zod'

/** A text, or an element whose further properties only the editor knows. */
function isNode(value: unknown): value is Descendant {
  if (typeof value !== 'object' || value === null) return false
  if ('text' in value) return typeof value.text === 'string'
  const { type, children }: { type?: unknown; children?: unknown } = value
  return typeof type === 'string' && Array.isArray(children) && children.every(isNode)
}

const nodes = z.array(z.custom<Descendant>(isNode)).default([])

/** What a client sends with a command on a note's text. */
export const commandRequest = z.object({
  ctx: z.object({
    toolName: z.enum(['generate', 'edit', 'comment']).nullish(),
    children: nodes,
    nodes,
    selection: z.object({ anchor: z.object({ path: z.array(z.int().min(0)) }) }).nullish(),
  }),
  messages: z
    .array(
      z.object({
        role: z.enum(['user', 'assistant']),
        parts: z.array(z.looseObject({ text: z.string().default('') })),
      }),
    )
    .min(1),
  modelId: z.string().optional(),
  today: z.string().max(100).optional(),
  editorContext: z.object({
    blockId: z.string().optional(),
    preferredLocale: z.string().max(50).optional(),
    selectedText: z.string(),
  }),
})

export type Command = z.output<typeof commandRequest>
