import { type Descendant, ElementApi } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { insertAnswer } from '../ai/answer/insertAnswer.ts'
import { createAnswerReader } from '../ai/answer/readAnswer.ts'
import { rewriteNodes } from '../ai/answer/rewriteNodes.ts'
import { acceptAnswer, discardAnswer } from '../ai/answer/waitingAnswer.ts'
import { isBlock } from '../document/nodeKinds.ts'
import { focusNow, renderNow } from '../surface/renderNow.tsx'
import { closeInput } from '../writing/combobox/inputElement.ts'

/** What the AI does with a note, and what somebody decides on its answer. */
export type AiStep = 'write' | 'correct' | 'accept' | 'discard'

const answer = 'some *soft* words\n\n- and\n- items\n\n```\ncode\n```'

export function askAi(editor: PlateEditor, step: AiStep) {
  closeInput(editor)
  if (step === 'accept') acceptAnswer(editor)
  else discardAnswer(editor)
  if (step === 'write') {
    const write = insertAnswer(editor)
    const read = createAnswerReader(() => new Set())
    write(read(answer.slice(0, 20), true), true)
    write(read(answer, false), false)
  }
  if (step === 'correct') {
    const blocks = editor.children.filter(isBlock)
    rewriteNodes(editor, blocks, null)(blocks.map(correct).filter(isBlock), false)
  }
  renderNow(editor)
  // A field that was open has taken the focus with it.
  if (document.activeElement === document.body) focusNow(editor)
}

/** Changes a few words in every line, and leaves those that are counted. */
function correct(node: Descendant): Descendant {
  if (ElementApi.isElement(node)) return { ...node, children: node.children.map(correct) }
  return { ...node, text: node.text.replace(/\b(?:one|soft|text|first)\b/g, 'better $&') }
}
