/** "custom" follows the question. */
export const writingTypes = ['custom', 'expand', 'polish'] as const

export type AiWritingType = (typeof writingTypes)[number]

/** Characters of a note that a model reads at most to polish it, or to do as the question says. */
export const longestRewritten = 100_000

export interface AiWritingRequest {
  question: string
  type: AiWritingType
  /** The note. */
  content: string
  modelId?: string | undefined
}

/** A piece of what is written for a note. */
export type AiWritingPart =
  { type: 'text-delta'; textDelta: string } | { type: 'error'; error: { name?: string } }
