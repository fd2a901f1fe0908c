import { answerId } from '../../../src/contracts/ai/answerId.ts'
import type { ChatGeneratedImage, MessagePart, StoredAgentEvent } from '../../../src/contracts/ai/chat.ts'
import { type AnswerPlace, answerPosition } from './answerPosition.ts'

/** Milliseconds between two savings of a growing answer, so that a crash loses little of it. */
const interval = 2000

/** An answer as it is stored while it grows. */
export class StoredAnswer {
  text = ''
  reasoning = ''
  reasoningBegan = 0
  reasoningMs = 0
  readonly images: ChatGeneratedImage[] = []
  isWhole = false
  readonly #place: AnswerPlace
  readonly #cloudTurnId: string
  #savedAt = Date.now()

  constructor(place: AnswerPlace, cloudTurnId: string) {
    this.#place = place
    this.#cloudTurnId = cloudTurnId
  }

  /** Thoughts and tools are no answer yet: the provider may still refuse one. */
  get hasBegun() {
    return this.text.trim() !== '' || this.images.length > 0
  }

  addReasoning(text: string) {
    // Some models send a line break where others think. It must not count as an answer.
    if (!this.reasoning && !text.trim()) return
    this.reasoningBegan ||= Date.now()
    this.reasoning += text
    this.reasoningMs = Date.now() - this.reasoningBegan
  }

  async saveSometimes() {
    if (Date.now() - this.#savedAt > interval) await this.save()
  }

  async save() {
    this.#savedAt = Date.now()
    if (!this.hasBegun && !this.reasoning) return
    const position = await answerPosition(this.#place)
    if (position === null) return
    const content = {
      partsJson: JSON.stringify(this.#parts()),
      eventsJson: JSON.stringify(this.#events()),
      isUnfinished: this.isWhole ? (0 as const) : (1 as const),
    }
    const { database, conversationId } = this.#place
    await database
      .insertInto('conversationMessage')
      .values({
        ...content,
        conversationId,
        id: answerId(this.#cloudTurnId),
        role: 'assistant',
        position,
        cloudTurnId: this.#cloudTurnId,
        referencePrompt: '',
        createdAt: Date.now(),
      })
      .onConflict((conflict) => conflict.columns(['conversationId', 'id']).doUpdateSet(content))
      .execute()
  }

  #parts(): MessagePart[] {
    const images = this.images.map((data) => ({ type: 'data-generated-image' as const, data }))
    return [{ type: 'text', text: this.text }, ...images]
  }

  #events(): StoredAgentEvent[] {
    if (!this.reasoning) return []
    const payload = { text: this.reasoning, durationMs: this.reasoningMs }
    return [{ type: 'reasoning.summary', sequence: 1, createdAt: new Date().toISOString(), payload }]
  }
}
