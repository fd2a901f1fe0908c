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

/** Where an exported text names a file of the archive. */
export interface FileLink {
  at: number
  place: string
}

/** Replaces the URLs of embedded files, and says where. Files without a new place keep theirs. */
export function withFilesAt(content: string, places: ReadonlyMap<string, string>) {
  const links: FileLink[] = []
  let shift = 0
  const text = content.replace(
    fileAddress,
    (address, origin: string | undefined, path: string, at: number) => {
      const place = isOwn(origin) ? places.get(path) : undefined
      if (!place) return address
      const written = fileInArchive(place)
      links.push({ at: at + shift, place })
      shift += written.length - address.length
      return written
    },
  )
  return { text, links }
}
