import type { SharedNote } from '../../contracts/publishing/publicShare.ts'
import { formatSize } from '../../texts/formatSize.ts'

export type PublicAttachment = SharedNote['attachments'][number]

const kinds = [
  ['image', /^image\//, /\.(?:avif|gif|jpe?g|png|svg|webp)$/i],
  ['audio', /^audio\//, /\.(?:aac|flac|m4a|mp3|oga|ogg|opus|wav)$/i],
  ['video', /^video\//, /\.(?:m4v|mov|mp4|ogv|webm)$/i],
] as const

/** How a browser can show the file. The first match wins. */
export const publicAttachmentKind = ({ mime, name }: Pick<PublicAttachment, 'mime' | 'name'>) =>
  kinds.find(([, type, ending]) => type.test(mime) || ending.test(name))?.[0] ?? 'file'

/** Empty for an unknown size. */
export const attachmentSize = (bytes: number | null | undefined): string =>
  bytes ? formatSize(Math.max(1, Math.round(bytes / 1024)), 'KB') : ''
