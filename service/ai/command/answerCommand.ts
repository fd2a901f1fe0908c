import { randomUUID } from 'node:crypto'
import type { AiCommandEvent, EditorAiTool } from '../../../src/contracts/ai/editorCommand.ts'
import { askWithTools, type Question } from '../chat/askWithTools.ts'
import type { ChatTool } from '../chat/ChatTool.ts'
import { CutOff, type ModelServer } from '../models/ModelServer.ts'
import type { Command } from './commandRequest.ts'
import { findPassage } from './findPassage.ts'
import { promptOf } from './promptOf.ts'
import { readJsonObjects } from './readJsonObjects.ts'
import { readNote } from './readNote.ts'

/** The events of an answer to a command on a note's text. */
export async function* answerCommand(
  model: ModelServer,
  command: Command,
  tools: ChatTool[],
  signal: AbortSignal,
): AsyncGenerator<AiCommandEvent> {
  const note = await readNote(command)
  const isSelecting = note.cells.length > 0 || note.selection !== ''
  const asked = command.ctx.toolName ?? (isSelecting ? undefined : 'generate')
  const messages = promptOf(command, note, asked)
  let cutOff: CutOff | undefined
  const words = wordsOf(model, { messages, tools, signal }, (error) => {
    cutOff = error
  })
  const { tool, rest } = asked ? { tool: asked, rest: words } : await chosenTool(words)
  if (!command.ctx.toolName) yield { type: 'data-toolName', data: tool, transient: true }

  if (note.isExcerpt) yield { type: 'data-excerpt', data: true, transient: true }

  if (tool === 'comment') {
    for await (const answer of readJsonObjects(rest)) {
      const comment = await findPassage(note.lines, answer)
      if (comment) yield { type: 'data-comment', data: { comment }, transient: true }
    }
    yield { type: 'data-comment', data: { status: 'finished' }, transient: true }
  } else if (tool === 'edit' && note.cells.length > 0) {
    for await (const { cell, content } of readJsonObjects(rest)) {
      const { id } = note.cells[Number(cell) - 1] ?? {}
      if (id && typeof content === 'string') {
        yield { type: 'data-table', data: { cellUpdate: { id, content } }, transient: true }
      }
    }
    yield { type: 'data-table', data: { status: 'finished' }, transient: true }
  } else yield* textEvents(rest)
  yield { type: 'finish', finishReason: cutOff?.reason }
  // Half a correction would delete the rest of the text. What is only added to the note is of use without its end.
  if (cutOff && tool === 'edit') throw cutOff
}

async function* textEvents(words: AsyncIterable<string>): AsyncGenerator<AiCommandEvent> {
  const id = randomUUID()
  let hasBegun = false
  for await (const delta of words) {
    if (!hasBegun) yield { type: 'text-start', id }
    hasBegun = true
    yield { type: 'text-delta', id, delta }
  }
  if (hasBegun) yield { type: 'text-end', id }
}

async function* wordsOf(
  model: ModelServer,
  question: Question,
  onCutOff: (error: CutOff) => void,
): AsyncGenerator<string> {
  try {
    for await (const event of askWithTools(model, question)) {
      if (event.type === 'text') yield event.text
    }
  } catch (error) {
    if (!(error instanceof CutOff)) throw error
    onCutOff(error)
  }
}

/** Around the name of a tool. Letters belong to the text, which may begin in the same piece. */
const firstLine = /^[^\p{L}\p{N}]*(generate|edit|comment)[^\p{L}\p{N}\n]*(?:\n+|$)([\s\S]*)$/iu

/** Reads the tool from the first line of an answer. An answer that names none is a text. */
export async function chosenTool(words: AsyncGenerator<string>) {
  let begun = ''
  while (!begun.trimStart().includes('\n')) {
    const { done, value } = await words.next()
    if (done) break
    begun += value
  }
  const [, name, text = ''] = firstLine.exec(begun) ?? []
  const tool = toolNamed(name)
  async function* rest() {
    yield tool ? text : begun
    yield* words
  }
  return { tool: tool ?? ('generate' as const), rest: rest() }
}

const editorTools: readonly EditorAiTool[] = ['generate', 'edit', 'comment']

const toolNamed = (name = '') => editorTools.find((tool) => tool === name.toLowerCase())
