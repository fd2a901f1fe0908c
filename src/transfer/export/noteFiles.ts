import type { NoteAttachment } from '../../contracts/notes/note.ts'
import { fileInArchive } from '../../contracts/transfer/fileInArchive.ts'

/** URL of an uploaded file, with optional origin and query. */
const fileAddress = /(?:https?:\/\/[^\s()<>"'/]+)?(\/api\/file\/[\w-]+(?:\.[\w-]+)*)(?:\?[^\s()<>"']*)?/g

/** Paths of the files embedded in a text. */
export const shownFiles = (content: string): string[] => [
  ...new Set([...content.matchAll(fileAddress)].flatMap(([, path]) => path ?? [])),
]

/** Replaces the URLs of embedded files. Files without a new place keep theirs. */
export const withFilesAt = (content: string, places: ReadonlyMap<string, string>): string =>
  content.replace(fileAddress, (address, path: string) => {
    const place = places.get(path)
    return place ? fileInArchive(place) : address
  })

/** The attachment's name, or the generated one for a file that is only embedded in the text. */
export const fileNameOf = (path: string, attachments: readonly NoteAttachment[]): string =>
  attachments.find((file) => file.path === path)?.name ?? path.split('/').at(-1) ?? 'file'
