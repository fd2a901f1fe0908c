/** "custom" follows the question. */
export const writingTypes = ['custom', 'expand', 'polish'] as const

export type AiWritingType = (typeof writingTypes)[number]

export interface AiWritingRequest {
  question: string
  type: AiWritingType
  /** The note. */
  content: string
}

/** A piece of what is written for a note. */
export type AiWritingPart =
  { type: 'text-delta'; textDelta: string } | { type: 'error'; error: { name?: string } }
