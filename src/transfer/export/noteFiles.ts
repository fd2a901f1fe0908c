import type { NoteAttachment } from '../../contracts/notes/note.ts'
import { fileInArchive } from '../../contracts/transfer/fileInArchive.ts'

/** The address of an uploaded file in a text, with or without the service's name and a query. */
const fileAddress = /(?:https?:\/\/[^\s()<>"'/]+)?(\/api\/file\/[\w-]+(?:\.[\w-]+)*)(?:\?[^\s()<>"']*)?/g

/** The paths of the files that a text shows. */
export const shownFiles = (content: string): string[] => [
  ...new Set([...content.matchAll(fileAddress)].flatMap(([, path]) => path ?? [])),
]

/** The text with other addresses for its files. Those without one stay as they are. */
export const withFilesAt = (content: string, places: ReadonlyMap<string, string>): string =>
  content.replace(fileAddress, (address, path: string) => {
    const place = places.get(path)
    return place ? fileInArchive(place) : address
  })

/** What a file is called: its own name, or the generated one if only a text knows it. */
export const fileNameOf = (path: string, attachments: readonly NoteAttachment[]): string =>
  attachments.find((file) => file.path === path)?.name ?? path.split('/').at(-1) ?? 'file'
