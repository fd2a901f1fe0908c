import { randomUuid } from '../../platform/randomUuid.ts'
import { readCodexChoice } from '../../transport/chat/readCodexChoice.ts'
import { noExtras, type Question, withoutRepeated } from './Question.ts'
import type { RemoteAgents } from './RemoteAgents.ts'

const noChoices = { selectedAiTool: null, pendingSystemPrompt: '' }

/** Takes a question out of the composer. Given a text, what the user is typing stays there, with its tool. */
export function takeQuestion(composer: RemoteAgents, text?: string, extras = noExtras): Question {
  const isBesideAnother = text !== undefined && composer.hasContent
  const { selectedChatModelOption } = composer
  const { selectedAiTool: tool, pendingSystemPrompt: systemPrompt } = isBesideAnother ? noChoices : composer
  const question = {
    ...(text === undefined ? composer.takeExtras() : extras),
    text: text ?? composer.input.trim(),
    runtime: composer.selectedAgentRuntime.value,
    deviceId: composer.remoteAgentDeviceId,
    model: { ...selectedChatModelOption, id: composer.askedModelId },
    codex: readCodexChoice(),
    isThinking: composer.enableThinking.value,
    searchesWeb: selectedChatModelOption.supportsWebSearch === true && composer.enableWebSearch,
    tool,
    systemPrompt,
  }
  if (text === undefined) composer.input = ''
  if (!isBesideAnother) Object.assign(composer, noChoices)
  return question
}

/** Puts a question back into the composer, before what the user has typed since. */
export function putBack(composer: RemoteAgents, question: Question) {
  const { text, images, notes, files, tool, systemPrompt } = question
  // The service has the others, which belong to a question that it keeps.
  const pictures = images.filter(({ url }) => url.startsWith('data:'))
  composer.input = [text, composer.input].filter(Boolean).join('\n')
  composer.pendingChatImages = [
    ...pictures.map(({ filename: name, mediaType, url }) => ({ id: randomUuid(), name, mediaType, url })),
    ...composer.pendingChatImages,
  ]
  composer.referencesNotes = withoutRepeated([...notes, ...composer.referencesNotes])
  composer.pendingAgentAttachments = [...files, ...composer.pendingAgentAttachments]
  composer.selectedAiTool ??= tool
  composer.pendingSystemPrompt ||= systemPrompt
}
