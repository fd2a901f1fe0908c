import type { ChatGeneratedImage } from '../../../src/contracts/ai/chat.ts'
import { startOfText } from '../../../src/contracts/startOfText.ts'
import { drawPicture, keepPicture, type Studio } from '../drawPicture.ts'
import type { ModelServer } from '../models/ModelServer.ts'
import type { ChatTool } from './ChatTool.ts'

/** Draws with the model that the user has bound to pictures. The picture becomes one of the user's files. */
export const drawingTool = (studio: Studio, painter: ModelServer): ChatTool => ({
  name: 'image_generate',
  description: 'Draws a picture and shows it to the user.',
  parameters: {
    type: 'object',
    properties: { prompt: { type: 'string', description: 'What the picture shows, in detail' } },
    required: ['prompt'],
  },
  run: async ({ prompt }, signal) => ({
    kind: 'generated-image',
    ...(await draw(studio, painter, String(prompt ?? ''), signal)),
  }),
})

async function draw(
  studio: Studio,
  painter: ModelServer,
  prompt: string,
  signal: AbortSignal,
): Promise<ChatGeneratedImage> {
  const picture = await drawPicture(painter, prompt, signal)
  const title = startOfText(prompt, 60).replaceAll('/', ' ').trim() || 'picture'
  const { attachmentId, filePath: url, mediaType, size } = await keepPicture(studio, picture, title)
  const { revisedPrompt } = picture
  return { attachmentId, url, mediaType, prompt, size, ...(revisedPrompt && { revisedPrompt }) }
}
