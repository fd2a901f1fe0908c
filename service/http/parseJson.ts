import type { z } from 'zod'

/** Undefined if the text is not of this kind: anybody may have written it. */
export function parseJson<Output>(text: string, schema: z.ZodType<Output>): Output | undefined {
  try {
    return schema.safeParse(JSON.parse(text)).data
  } catch {
    return undefined
  }
}
