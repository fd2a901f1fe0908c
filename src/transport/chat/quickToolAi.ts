import type { AiCommandEvent, AiCommandRequest } from '../../contracts/ai/editorCommand.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { localDay } from '../../platform/timeZone.ts'
import { apiUrl } from '../apiOrigin.ts'
import { userFetch } from '../session/ownSession.ts'
import { EditorAiRequestError } from './EditorAiRequestError.ts'
import { readEvents } from './readEvents.ts'

// Single requests about a text, without a conversation or a note.

interface CloudCommand {
  instruction: string
  selectedText: string
  preferredLocale: string
  signal: AbortSignal
  /** Gets the text so far. */
  onText: (text: string) => void
}

/** Resolves with the whole answer, which is empty if the model has said nothing. Only the signal ends a silent one. */
export async function runCloudCommand(command: CloudCommand): Promise<string> {
  const { instruction, selectedText, preferredLocale, signal, onText } = command
  const request: AiCommandRequest = {
    ctx: { toolName: 'generate' },
    id: `quicktool-${randomUuid()}`,
    messages: [{ id: randomUuid(), role: 'user', parts: [{ type: 'text', text: instruction }] }],
    trigger: 'submit-message',
    today: localDay(),
    editorContext: { documentText: selectedText, hasSelection: true, preferredLocale, selectedText },
  }
  const response = await userFetch(apiUrl('/api/ai/command'), {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(request),
    signal,
  })
  if (!response.ok) throw await EditorAiRequestError.fromResponse(response)
  let text = ''
  if (!response.body) return text
  for await (const event of readEvents<AiCommandEvent>(response.body)) {
    if (event.type === 'error') throw new Error(event.errorText)
    if (event.type !== 'text-delta') continue
    text += event.delta
    onText(text.trim())
  }
  return text.trim()
}

/** Where requests run, by what the device stores of the user's choice. */
export function pickQuickToolRuntime(stored: string | null, hasDesktopBridge: boolean): 'codex' | 'account' {
  if (!hasDesktopBridge) return 'account'
  // Older versions have stored the bare word.
  return stored === 'codex' || stored === '"codex"' ? 'codex' : 'account'
}

export const buildTranslateInstruction = (locale: string): string =>
  `Translate the selected text by this language policy:
- The user's UI locale is ${locale}.
- Detect the source language from the selected text.
- Translate an English source into the user's UI language.
- Translate a source in the user's UI language into English.
- If the UI language and the source are both English, translate into Simplified Chinese.
- Translate any other source into the user's UI language.
Answer with the translation only, without a heading, notes or quotation marks.`

export const buildAskInstruction = (question: string, locale: string): string =>
  `Answer the user's question about the selected text in the user's UI language (${locale}), unless the question explicitly asks for another language. Be concise and useful.

User question:
${question.trim()}`
