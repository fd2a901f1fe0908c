const pictureUrl = (folder: string | undefined, code: string, extension: string) =>
  folder ? `${folder}/${code.toLowerCase()}.${extension}` : undefined

/** The flat picture of an emoji code. None where the client was built without a picture host. */
export const fluentEmojiUrl = (code: string) => pictureUrl(import.meta.env.VITE_EMOJI_PICTURES, code, 'svg')

/** For emoji that the flat set lacks, 64 pixels wide. */
export const twitterEmojiUrl = (code: string) =>
  pictureUrl(import.meta.env.VITE_EMOJI_FALLBACK_PICTURES, code, 'png')
