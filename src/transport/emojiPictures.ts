/** The code by which picture sets name an emoji, such as "2764-fe0f" for a red heart. */
export const emojiToUnified = (emoji: string): string =>
  [...emoji].map((character) => character.codePointAt(0)?.toString(16)).join('-')

export const emojiFromUnified = (code: string): string =>
  String.fromCodePoint(...code.split('-').map((point) => Number.parseInt(point, 16)))

/** The flat picture of an emoji code. Undefined in builds without a picture host. */
export const fluentEmojiUrl = (code: string) => pictureUrl(import.meta.env.VITE_EMOJI_PICTURES, code, 'svg')

/** For emoji that the flat set lacks, 64 pixels wide. */
export const twitterEmojiUrl = (code: string) =>
  pictureUrl(import.meta.env.VITE_EMOJI_FALLBACK_PICTURES, code, 'png')

const pictureUrl = (folder: string | undefined, code: string, extension: string) =>
  folder ? `${folder}/${code.toLowerCase()}.${extension}` : undefined
