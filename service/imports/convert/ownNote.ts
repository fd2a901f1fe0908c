import { fileInArchive } from '../../../src/contracts/transfer/fileInArchive.ts'
import type { ArchiveFile } from '../archive/ArchiveFile.ts'
import type { Place } from './convertMarkup.ts'
import { applyEdits } from './edits.ts'
import type { NoteRecord } from './noteRecord.ts'

/** Characters. Bounds the search in texts without spaces. */
const longestPlace = 1000

/** Indexes exported files by the path used in notes. */
export const writtenPlaces = (files: readonly ArchiveFile[]) =>
  new Map(files.map((file) => [fileInArchive(file.path), file]))

interface OwnNoteOptions {
  record: NoteRecord | undefined
  files: ReadonlyMap<string, ArchiveFile>
  place: (file: ArchiveFile) => Place | undefined
  /** Maps exported note ids to new ones. */
  newIds: ReadonlyMap<string, string>
}

/** Replaces the places that the export has written. Undefined if it hasn't said where, or the text was changed since. */
function withAddressesAt(text: string, { record, files, place }: OwnNoteOptions): string | undefined {
  const edits = record?.links?.map((link) => {
    const written = fileInArchive(link.place)
    const file = files.get(written)
    const address = (file && place(file)?.address) ?? written
    return { from: link.at, to: link.at + written.length, written, text: address }
  })
  const isUnchanged = edits?.every(({ from, written }) => text.startsWith(written, from))
  return edits && isUnchanged ? applyEdits(text, edits) : undefined
}

/** Replaces whatever looks like such a place. */
function withAddresses(text: string, { record, files, place }: OwnNoteOptions): string {
  const places = record?.links?.map((link) => link.place) ?? record?.shown
  const shown = places && new Set(places.map(fileInArchive))
  return text.replace(/(?<![\w/.-])files\/[^\s()<>"']+/g, (written) => {
    // Text can follow the path directly.
    for (let end = Math.min(written.length, longestPlace); end > 'files/'.length; end--) {
      const path = written.slice(0, end)
      const file = !shown || shown.has(path) ? files.get(path) : undefined
      if (file) return (place(file)?.address ?? path) + written.slice(end)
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
