import { fileInArchive } from '../../../src/contracts/transfer/fileInArchive.ts'
import type { ArchiveFile } from '../archive/ArchiveFile.ts'
import type { Place } from './convertMarkup.ts'
import type { NoteRecord } from './noteRecord.ts'

/** Characters. Longer than any place that an export writes, so that a text without blanks is not searched for minutes. */
const longestPlace = 1000

/** By what a text can say of it: the files of an export. */
export const writtenPlaces = (files: readonly ArchiveFile[]) =>
  new Map(files.map((file) => [fileInArchive(file.path.toWellFormed()), file]))

/** Replaces the places of files by their addresses. */
function withAddresses(
  text: string,
  files: ReadonlyMap<string, ArchiveFile>,
  place: (file: ArchiveFile) => Place | undefined,
): string {
  return text.replace(/(?<![\w/.-])files\/[^\s()<>"']+/g, (written) => {
    // The text may go on right behind the address.
    for (let end = Math.min(written.length, longestPlace); end > 'files/'.length; end--) {
      const file = files.get(written.slice(0, end))
      if (file) return (place(file)?.address ?? written.slice(0, end)) + written.slice(end)
    }
    return written
  })
}

interface OwnNoteOptions {
  record: NoteRecord | undefined
  files: ReadonlyMap<string, ArchiveFile>
  place: (file: ArchiveFile) => Place | undefined
  /** The ids that notes of the archive have now, by those that they had. */
  newIds: ReadonlyMap<string, string>
}

/** The text of a note as it was when this program exported it. */
export function ownNote(source: string, { record, files, place, newIds }: OwnNoteOptions): string {
  const heading = record?.title ? `# ${record.title}\n\n` : ''
  const text = source.startsWith(heading) ? source.slice(heading.length) : source
  return withAddresses(text, files, place).replace(
    /(\/detail\/?\?id=)([\w-]+)/g,
    (written, address: string, id: string) => (newIds.has(id) ? address + newIds.get(id) : written),
  )
}
