import { matchesOutsideCode } from '../../contracts/notes/matchesOutsideCode.ts'
import { noteAddress } from '../../contracts/notes/noteAddress.ts'
import { fileInArchive } from '../../contracts/transfer/fileInArchive.ts'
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

/** Ids of the notes that a text links to. */
export const linkedNotes = (content: string): string[] =>
  [...content.matchAll(noteAddress)].flatMap(([, origin, id]) => (id && isOwn(origin) ? id : []))

/** Where an exported text names an entry of the archive. */
export interface ArchiveLink {
  at: number
  place: string
}

interface Places {
  /** By path. */
  files: ReadonlyMap<string, string>
  /** By id. */
  notes: ReadonlyMap<string, string>
}

/** Replaces the addresses of files and notes by their places in the archive, and says where. The others stay. */
export function withPlaces(content: string, { files, notes }: Places) {
  const links: ArchiveLink[] = []
  const find = (pattern: RegExp, places: ReadonlyMap<string, string>) =>
    [...content.matchAll(pattern)].map(({ 0: address, 1: origin, 2: target = '', index }) => ({
      address,
      index,
      place: isOwn(origin) ? places.get(target) : undefined,
    }))
  let text = ''
  let done = 0
  const found = [...find(fileAddress, files), ...find(noteAddress, notes)]
  for (const { address, index, place } of found.sort((a, b) => a.index - b.index)) {
    if (!place) continue
    text += content.slice(done, index)
    links.push({ at: text.length, place })
    text += fileInArchive(place)
    done = index + address.length
  }
  return { text: text + content.slice(done), links }
}
