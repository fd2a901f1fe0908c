import { makeAutoObservable, observableRef } from 'mobx'
import type { ChatGeneratedImage, StoredAgentEvent } from '../../contracts/ai/chat.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { translations } from '../../texts/translations.ts'
import type { ChatMessage, ToolCall, ToolResult } from './ChatMessage.ts'

/** An answer that was stopped or lost is partial. */
export type AnswerEnd = 'whole' | 'partial'

/** An answer while it streams. */
export class AnswerRecord {
  id = 0
  /** The finished message has it too, so that what is drawn of it can stay. */
  readonly messageId: string
  content = ''
  reasoning = ''
  reasoningDuration = 0
  fristCharDelay = 0
  usage = { promptTokens: 0, completionTokens: 0, totalTokens: 0 }
  /** The names of the tools, in the order in which they started. */
  toolcall: string[] = []
  toolCalls: ToolCall[] = []
  toolResults: ToolResult[] = []
  agentEvents: StoredAgentEvent[] = []
  /** The texts of an agent's answer, by their item. `content` joins them. */
  readonly agentTexts = new Map<string, string>()
  notes: LegacyNote[] = []
  generatedImages: readonly ChatGeneratedImage[] = []

  constructor(messageId = `a-${Date.now()}`) {
    this.messageId = messageId
    makeAutoObservable(this, {
      messageId: false,
      agentTexts: false,
      usage: observableRef,
      toolcall: observableRef,
      toolCalls: observableRef,
      toolResults: observableRef,
      agentEvents: observableRef,
      notes: observableRef,
      generatedImages: observableRef,
    })
  }

  get hasWords(): boolean {
    return this.content !== ''
  }

  /** Thoughts and tools are no answer yet: the provider may still refuse one. */
  get hasBegun(): boolean {
    return this.content.trim() !== '' || this.generatedImages.length > 0
  }

  /** Whether there is anything to keep when the answer ends early. */
  get hasContent(): boolean {
    return (
      this.hasBegun ||
      this.reasoning.trim() !== '' ||
      this.toolCalls.length + this.toolResults.length + this.agentEvents.length > 0
    )
  }

  /** The message that stays of an answer, if it has said or done anything. */
  toMessage(end: AnswerEnd): ChatMessage | undefined {
    if (!this.hasContent) return undefined
    const { usage, fristCharDelay, reasoning, reasoningDuration, generatedImages } = this
    const { toolCalls, toolResults, agentEvents } = this
    const hasImages = generatedImages.length > 0
    const content = this.content || (hasImages ? translations.t('generated-image') : '')
    // The tools of the service are shown while it works. Where words are missing, they show what was done.
    const hasSteps = end === 'partial' || !content || agentEvents.length > 0
    return {
      id: end === 'partial' ? this.messageId.replace(/^a-/, 'a-interrupted-') : this.messageId,
      role: 'assistant',
      content,
      metadata: {
        ...{ usage, fristCharDelay, reasoning, reasoningDuration },
        ...(hasImages && { generatedImages }),
        ...(hasSteps && { toolCalls, toolResults, agentEvents }),
      },
      createdAt: new Date(),
    }
  }
}
