import { imageUrls } from './imageUrls.ts'

function decoded(address: string): string {
  try {
    return decodeURIComponent(address)
  } catch {
    return address
  }
}

/** The part of an address that stays the same wherever the file is served, and however large. */
const assetPath = (address: string) =>
  decoded(address)
    .replace(/[?#][\s\S]*$/, '')
    .replace(/^https?:\/\/[^/]*/i, '')
    .replace(/\/+$/, '')

const isEndOf = (end: string, address: string) => end.length > 8 && address.endsWith(end)

/** Whether the text of a note shows a file already, so that it need not stand below the text too. */
export function isAttachmentReferenced(content: string, { path }: { path?: string }): boolean {
  if (!path) return false
  const file = assetPath(path)
  return imageUrls(content)
    .map(assetPath)
    .some((address) => address === file || isEndOf(address, file) || isEndOf(file, address))
}
