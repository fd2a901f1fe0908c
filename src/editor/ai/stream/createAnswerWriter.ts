import type { SlateEditor } from 'platejs'
import { insertAnswer, type WriteAnswer } from '../answer/insertAnswer.ts'
import { createAnswerReader, type ReadAnswer } from '../answer/readAnswer.ts'
import { rewriteNodes } from '../answer/rewriteNodes.ts'
import { discardAnswer } from '../answer/waitingAnswer.ts'
import { knownMedia } from '../answer/withoutForeignMedia.ts'
import { type AiChat, answerText, isBusy } from '../chat/AiChat.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'
import { isStreamingEditAsSuggestions } from './editSuggestions.ts'

interface Writing {
  read: ReadAnswer
  write: WriteAnswer
  isInserted: boolean
}

/** Called when an answer begins, and whenever more of it has been written into the note. */
interface Scrolling {
  begin: () => void
  follow: () => void
}

/** Milliseconds between two writes. Keys and scrolling need the time between them in a long note. */
const pace = 80

/** Writes the answers of an editor's chat into the note while they arrive. */
export function createAnswerWriter(editor: SlateEditor, { begin, follow }: Scrolling) {
  let writing: Writing | undefined
  let timer = 0
  let wasBusy = false

  function start(): Writing | undefined {
    const { mode, toolName, chatNodes, chatSelection, isFreeRequest } = editor.getOptions(AiChatPlugin)
    const isInserted = mode === 'insert' && toolName !== 'comment'
    if (!isInserted && !isStreamingEditAsSuggestions({ mode, liveToolName: toolName })) return undefined
    let known: ReadonlySet<string> | undefined
    const read = createAnswerReader(() => {
      known ??= knownMedia(editor)
      return known
    })
    const write = isInserted
      ? insertAnswer(editor)
      : rewriteNodes(editor, chatNodes, chatSelection, { isCorrection: true, isFreeRequest })
    if (isInserted) editor.setOption(AiChatPlugin, 'streaming', true)
    begin()
    return { read, write, isInserted }
  }

  function write(isGrowing: boolean) {
    clearTimeout(timer)
    timer = 0
    const text = answerText(editor.getOption(AiChatPlugin, 'chat'))
    if (!text.trim()) return
    writing ??= start()
    if (!writing) return
    const { read, write, isInserted } = writing
    write(read(text, isGrowing), isGrowing)
    if (isInserted) follow()
  }

  return {
    /** To be called at each change of the chat. */
    update(chat: AiChat) {
      const busy = isBusy(chat)
      if (busy) timer ||= window.setTimeout(() => write(true), pace)
      else if (wasBusy) {
        const hasFailed = chat.status === 'error'
        write(hasFailed || chat.brokenOff !== undefined)
        writing = undefined
        // Each change has a card that accepts it, and half a correction may lack sentences of the note.
        if (hasFailed && editor.getOption(AiChatPlugin, 'mode') === 'chat') discardAnswer(editor)
        editor.setOption(AiChatPlugin, 'streaming', false)
      }
      wasBusy = busy
    },
    cancel: () => clearTimeout(timer),
  }
}
