import type { NoteAttachment } from '../../contracts/notes/note.ts'
import { fileInArchive } from '../../contracts/transfer/fileInArchive.ts'
import { getApiOrigin } from '../../transport/apiOrigin.ts'

/** URL of an uploaded file, with optional origin and query. */
const fileAddress = /(https?:\/\/[^\s()<>"'/]+)?(\/api\/file\/[\w-]+(?:\.[\w-]+)*)(?:\?[^\s()<>"']*)?/g

/** Other sites may have the same paths. */
const isOwn = (origin: string | undefined) => origin === undefined || origin === getApiOrigin()

/** Paths of the files embedded in a text. */
export const shownFiles = (content: string): string[] => [
  ...new Set(
    [...content.matchAll(fileAddress)].flatMap(([, origin, path]) => (path && isOwn(origin) ? path : [])),
  ),
]

/** Replaces the URLs of embedded files. Files without a new place keep theirs. */
export const withFilesAt = (content: string, places: ReadonlyMap<string, string>): string =>
  content.replace(fileAddress, (address, origin: string | undefined, path: string) => {
    const place = isOwn(origin) ? places.get(path) : undefined
    return place ? fileInArchive(place) : address
  })

/** The attachment's name, or the generated one for a file that is only embedded in the text. */
export const fileNameOf = (path: string, attachments: readonly NoteAttachment[]): string =>
  attachments.find((file) => file.path === path)?.name ?? path.split('/').at(-1) ?? 'file'
