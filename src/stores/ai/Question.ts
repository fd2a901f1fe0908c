import type { ChatModelOption } from '../../contracts/ai/models.ts'
import type { AiTool } from '../../contracts/ai/tools.ts'
import type { CodexChoice } from '../../transport/chat/readCodexChoice.ts'
import type { QuestionExtras } from './ChatMessage.ts'

/** A question with all that it needs, as it was when the user sent it. What they choose later is for the next one. */
export interface Question extends QuestionExtras {
  text: string
  /** "cloud" for the service, or the agent that answers. */
  runtime: string
  /** The agent's computer, unless it is this one. */
  deviceId: string
  /** Only its id is known until the models have loaded. */
  model: ChatModelOption
  codex: CodexChoice
  isThinking: boolean
  searchesWeb: boolean
  tool: AiTool | null
  systemPrompt: string
}

export const noExtras: QuestionExtras = { images: [], references: [], notes: [], files: [] }

/** Makes one question of two. Where their settings differ, the later ones count. */
export const joinQuestions = (first: Question | undefined, later: Question): Question =>
  first
    ? {
        ...later,
        text: [first.text, later.text].filter(Boolean).join('\n'),
        images: [...first.images, ...later.images],
        references: withoutRepeated([...first.references, ...later.references]),
        notes: withoutRepeated([...first.notes, ...later.notes]),
        files: [...first.files, ...later.files],
        // Pictures need a model that sees them.
        model: first.images.length > 0 && !later.model.supportsVision ? first.model : later.model,
        tool: later.tool ?? first.tool,
        systemPrompt: first.systemPrompt || later.systemPrompt,
      }
    : later

/** Both may have the same note. */
export const withoutRepeated = <Item extends { id?: string }>(items: readonly Item[]): Item[] =>
  items.filter(({ id }, index) => items.findIndex((other) => other.id === id) === index)
