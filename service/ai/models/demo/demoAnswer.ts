import { commandPrompt } from '../commandPrompt.ts'
import { followupPrompt } from '../followupPrompt.ts'
import type { ModelMessage } from '../ModelMessage.ts'
import { demoCommand } from './demoCommand.ts'
import { demoHelp } from './demoHelp.ts'
import { longAnswer } from './longAnswer.ts'

export interface DemoStep {
  delta?: object
  /** Milliseconds before it. */
  pause?: number
  /** The connection ends here. */
  isBroken?: boolean
}

interface DemoAnswer {
  /** A refusal. */
  status?: number
  /** Milliseconds before anything is answered. */
  wait?: number
  steps: Iterable<DemoStep>
}

/** Milliseconds between two words. */
const pace = 20

function* spoken(text: string, pause = pace): Generator<DemoStep> {
  for (const content of text.match(/\s*\S+\s*/g) ?? []) yield { delta: { content }, pause }
}

const contentText = ({ content }: ModelMessage) =>
  typeof content === 'string'
    ? content
    : content.map((part) => (part.type === 'text' ? part.text : `[a picture]`)).join('\n')

/** Always the same answer to the same messages. Some beginnings make it do more than talk. */
export function answerOf(messages: readonly ModelMessage[], hasTools: boolean): DemoAnswer {
  const [first, last] = [messages.at(0), messages.at(-1)]
  const question = messages.findLast(({ role }) => role === 'user')
  // Behind the notes that came with it.
  const text = question
    ? (
        contentText(question)
          .split(/<\/(?:attachment|Document|Block|Selection|Cell|Line)>/)
          .at(-1) ?? ''
      ).trim()
    : ''
  if (last?.role === 'tool')
    return { steps: spoken(`The tool has answered:\n\n${last.content.slice(0, 2000)}`) }

  if (text.endsWith(followupPrompt)) {
    return { steps: spoken('What else can you do?\nCan you draw?\nWhat do my notes say about it?', 0) }
  }

  if (first && contentText(first).startsWith(commandPrompt) && !text.startsWith('/')) {
    return { steps: spoken(demoCommand(contentText(first), question ? contentText(question) : '')) }
  }

  const helped = demoHelp(question ? contentText(question) : '')
  if (helped) return { steps: spoken(helped, 0) }

  const [, command, rest = ''] = /^\/(\w+)(?:\s+([\s\S]*))?$/.exec(text) ?? []
  const number = Number.parseInt(rest, 10)
  const call = (name: string, input: object): DemoAnswer => ({
    steps: [
      {
        delta: {
          tool_calls: [{ index: 0, id: 'call-1', function: { name, arguments: JSON.stringify(input) } }],
        },
      },
    ],
  })
  switch (command) {
    case 'long':
      return { steps: longAnswer((number || 100) * 1024) }
    case 'wait':
      return { wait: (number || 30) * 1000, steps: spoken('That took a while.') }
    case 'think':
      return { steps: thoughtful() }
    case 'notes':
      if (hasTools) return call('search_notes', { query: rest })
      break
    case 'web':
      if (hasTools) return call('web_search', { query: rest })
      break
    case 'draw':
      if (hasTools) return call('image_generate', { prompt: rest })
      break
    case 'fail':
      return { status: number || 500, steps: [] }
    case 'break':
      return { steps: [...spoken('This sentence will never be'), { isBroken: true }] }
    case 'echo': {
      const lines = messages.map((message) => `${message.role}: ${contentText(message)}`)
      return { steps: spoken(`\`\`\`\n${lines.join('\n').replaceAll('```', "'''")}\n\`\`\``, 0) }
    }
  }
  return { steps: spoken(plainAnswer(text)) }
}

function* thoughtful(): Generator<DemoStep> {
  const thoughts = 'The user wants to see me think. I have nothing to think about. So I think about thinking.'
  for (const word of thoughts.split(' ')) yield { delta: { reasoning_content: `${word} ` }, pause: 60 }
  yield* spoken('I have thought about it.')
}

const plainAnswer = (text: string) =>
  `I am a **demo model**, not a real one, so I can only repeat your words: "${text.replace(/\s+/g, ' ').slice(0, 200)}".

Connect a model of your own to get real answers.`
