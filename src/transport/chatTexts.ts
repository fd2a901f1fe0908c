import { conversationTitle } from '../contracts/ai/conversationTitle.ts'

export const conversationTitleFromText = conversationTitle

/** The text of a chat message, without its images and tool calls. */
export const messageText = (parts: unknown): string =>
  Array.isArray(parts) ? parts.map((part) => (part.type === 'text' ? (part.text ?? '') : '')).join('') : ''

/** Stands in the history for a generated image, so that later questions can refer to it. */
export function imageContextLine({
  prompt,
  revisedPrompt,
}: {
  prompt: string
  revisedPrompt?: string
}): string {
  const revised = revisedPrompt?.trim()
  return `[Generated image context: prompt="${prompt}"${revised ? `; revised prompt="${revised}"` : ''}]`
}

const demonstrative = /[这那上].{0,4}[图画]|刚才.{0,4}[图画]/su

const imageWords =
  /图片|图像|画面|照片|海报|插画|改成|换成|背景|颜色|构图|this image|that image|the image|picture|photo|poster|illustration|make it|change it|edit it/i

/** Whether a question refers to the previous image, which is then sent along. */
export const refersToImage = (text: string, forced = false): boolean =>
  forced || demonstrative.test(text) || imageWords.test(text)
