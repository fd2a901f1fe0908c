import type { NoteAttachment } from '../../contracts/notes/note.ts'
import { fileInArchive } from '../../contracts/transfer/fileInArchive.ts'
import { matchesOutsideCode } from '../../markdown/text/outsideCode.ts'
import { getApiOrigin } from '../../transport/apiOrigin.ts'

/** URL of an uploaded file, with optional origin and query. */
const fileAddress = /(https?:\/\/[^\s()<>"'/]+)?(\/api\/file\/[\w-]+(?:\.[\w-]+)*)(?:\?[^\s()<>"']*)?/g

/** Other sites may have the same paths. */
const isOwn = (origin: string | undefined) => origin === undefined || origin === getApiOrigin()

const ownPaths = (found: RegExpExecArray[]): string[] => [
  ...new Set(found.flatMap(([, origin, path]) => (path && isOwn(origin) ? path : []))),
]

/** Paths of the files that a text names. */
export const namedFiles = (content: string): string[] => ownPaths([...content.matchAll(fileAddress)])

/** Those that it shows: in code, an address may be an example, and no file was ever there. */
export const shownFiles = (content: string): string[] => ownPaths(matchesOutsideCode(content, fileAddress))

/** Replaces the URLs of embedded files. Files without a new place keep theirs. */
export const withFilesAt = (content: string, places: ReadonlyMap<string, string>): string =>
  content.replace(fileAddress, (address, origin: string | undefined, path: string) => {
    const place = isOwn(origin) ? places.get(path) : undefined
    return place ? fileInArchive(place) : address
  })

/** The attachment's name, or the generated one for a file that is only embedded in the text. */
export const fileNameOf = (path: string, attachments: readonly NoteAttachment[]): string =>
  attachments.find((file) => file.path === path)?.name ?? path.split('/').at(-1) ?? 'file'
