import { fileInArchive } from '../../../src/contracts/transfer/fileInArchive.ts'
import type { ArchiveFile } from '../archive/ArchiveFile.ts'
import type { Target } from './ArchiveLinks.ts'
import type { Place } from './convertMarkup.ts'
import { applyEdits } from './edits.ts'
import type { NoteRecord } from './noteRecord.ts'

/** Characters. Bounds the search in texts without spaces. */
const longestPlace = 1000

/** Indexes exported notes and files by the path used in notes. */
export const writtenPlaces = (notes: readonly ArchiveFile[], files: readonly ArchiveFile[]) =>
  new Map<string, Target>([
    ...notes.map((note) => [fileInArchive(note.path), { note }] as const),
    ...files.map((file) => [fileInArchive(file.path), { file }] as const),
  ])

interface OwnNoteOptions {
  record: NoteRecord | undefined
  targets: ReadonlyMap<string, Target>
  place: (target: Target) => Place | undefined
  /** Maps exported note ids to new ones. */
  newIds: ReadonlyMap<string, string>
}

/** Replaces the places that the export has written. Undefined if it hasn't said where, or the text was changed since. */
function withAddressesAt(text: string, { record, targets, place }: OwnNoteOptions): string | undefined {
  const edits = record?.links?.map((link) => {
    const written = fileInArchive(link.place)
    const target = targets.get(written)
    const address = (target && place(target)?.address) ?? written
    return { from: link.at, to: link.at + written.length, written, text: address }
  })
  const isUnchanged = edits?.every(({ from, written }) => text.startsWith(written, from))
  return edits && isUnchanged ? applyEdits(text, edits) : undefined
}

/** Replaces whatever looks like such a place. */
function withAddresses(text: string, { record, targets, place }: OwnNoteOptions): string {
  const places = record?.links?.map((link) => link.place) ?? record?.shown
  const shown = places && new Set(places.map(fileInArchive))
  const addressOf = (path: string) => {
    const target = !shown || shown.has(path) ? targets.get(path) : undefined
    return target && (place(target)?.address ?? path)
  }
  return text
    .replace(/(?<=\](?:\(|: ?)<?|\shref=")[^\s()<>"']+\.md(?=[\s)>"]|$)/g, (path) => addressOf(path) ?? path)
    .replace(/(?<![\w/.-])files\/[^\s()<>"']+/g, (written) => {
      // Text can follow the path directly.
      for (let end = Math.min(written.length, longestPlace); end > 'files/'.length; end--) {
        const address = addressOf(written.slice(0, end))
        if (address) return address + written.slice(end)
      }
      return written
    })
}

/** Restores the text of a note exported by Quenzo. */
export function ownNote(source: string, options: OwnNoteOptions): string {
  const { record, newIds } = options
  const heading = record?.title ? `# ${record.title}\n\n` : ''
  const text = source.startsWith(heading) ? source.slice(heading.length) : source
  return (withAddressesAt(text, options) ?? withAddresses(text, options)).replace(
    /(\/detail\/?\?id=)([\w-]+)/g,
    (written, address: string, id: string) => (newIds.has(id) ? address + newIds.get(id) : written),
  )
}
