/** The code by which picture sets name an emoji, such as "2764-fe0f" for a red heart. */
export const emojiToUnified = (emoji: string): string =>
  [...emoji].map((character) => character.codePointAt(0)?.toString(16)).join('-')

export const emojiFromUnified = (code: string): string =>
  String.fromCodePoint(...code.split('-').map((point) => Number.parseInt(point, 16)))

/** Flags of countries, couples and families, which the flat set lacks. A request for each would log an error. */
const undrawn = /^1f1[ef]|-e007f$|^1f(46[a-d]|48f|491)|-200d-1f(46[6-9]|9d1)/i

/** The flat picture of an emoji code, which lies beside the page unless the build names a host. */
export const fluentEmojiUrl = (code: string) =>
  undrawn.test(code) ? undefined : pictureUrl(import.meta.env.VITE_EMOJI_PICTURES || '/emoji', code, 'svg')

/** For emoji that the flat set lacks, 64 pixels wide. Undefined in builds without a second host. */
export const twitterEmojiUrl = (code: string) =>
  pictureUrl(import.meta.env.VITE_EMOJI_FALLBACK_PICTURES, code, 'png')

const pictureUrl = (folder: string | undefined, code: string, extension: string) =>
  folder ? `${folder}/${code.toLowerCase()}.${extension}` : undefined
