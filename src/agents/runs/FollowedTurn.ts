import { runInAction } from 'mobx'
import type { AgentEvent } from '../../contracts/agents/agentEvent.ts'
import { turnMessageIds } from '../../contracts/agents/desktopDevice.ts'
import { AnswerRecord } from '../../stores/ai/AnswerRecord.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import type { Question } from '../../stores/ai/Question.ts'
import { applyLocalAgentEvent } from './applyLocalAgentEvent.ts'
import { OrderedAgentEventReceiver } from './OrderedAgentEventReceiver.ts'

/** A turn on another computer, with the events received so far. */
export class FollowedTurn {
  readonly conversation: OpenConversation
  readonly answer: AnswerRecord
  /** Set if this page has sent it. Returns to the composer if the computer can't run it. */
  question: Question | undefined
  /** The sequence number of the last applied durable event. */
  through = 0
  readonly #receiver = new OrderedAgentEventReceiver((event) => this.#apply(event))
  #streamed = 0
  /** Items whose text is still streaming. */
  readonly #growing = new Set<string>()
  /** Items with missing deltas. Further ones are ignored until the next snapshot. */
  readonly #broken = new Set<string>()

  constructor(turnId: string, conversation: OpenConversation) {
    this.conversation = conversation
    this.answer = new AnswerRecord(turnMessageIds(turnId, true).answer)
  }

  receive(event: AgentEvent) {
    this.#receiver.receive(event)
  }

  #apply(event: AgentEvent) {
    if (event.delivery === 'durable') this.through = event.sequence
    else if (!this.#isWhole(event)) return
    if (event.type === 'assistant.text.snapshot') {
      this.#growing.delete(event.itemId)
      this.#broken.delete(event.itemId)
    }
    runInAction(() => applyLocalAgentEvent(this.answer, event))
  }

  #isWhole({ streamSequence, itemId }: Extract<AgentEvent, { delivery: 'transient' }>): boolean {
    if (streamSequence <= this.#streamed) return false
    const hasGap = streamSequence !== this.#streamed + 1
    this.#streamed = streamSequence
    this.#growing.add(itemId)
    if (hasGap) for (const id of this.#growing) this.#broken.add(id)
    return !this.#broken.has(itemId)
  }
}
