import { fileInArchive } from '../../../src/contracts/transfer/fileInArchive.ts'
import type { ArchiveFile } from '../archive/ArchiveFile.ts'
import type { Place } from './convertMarkup.ts'
import type { NoteRecord } from './noteRecord.ts'

/** Characters. Bounds the search in texts without spaces. */
const longestPlace = 1000

/** Indexes exported files by the path used in notes. */
export const writtenPlaces = (files: readonly ArchiveFile[]) =>
  new Map(files.map((file) => [fileInArchive(file.path.toWellFormed()), file]))

/** Replaces archive paths with file URLs. */
function withAddresses(
  text: string,
  files: ReadonlyMap<string, ArchiveFile>,
  place: (file: ArchiveFile) => Place | undefined,
): string {
  return text.replace(/(?<![\w/.-])files\/[^\s()<>"']+/g, (written) => {
    // Text can follow the path directly.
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
  /** Maps exported note ids to new ones. */
  newIds: ReadonlyMap<string, string>
}

/** Restores the text of a note exported by Quenzo. */
export function ownNote(source: string, { record, files, place, newIds }: OwnNoteOptions): string {
  const heading = record?.title ? `# ${record.title}\n\n` : ''
  const text = source.startsWith(heading) ? source.slice(heading.length) : source
  const written = record?.shown && new Set(record.shown.map(fileInArchive))
  const shown = written ? new Map([...files].filter(([path]) => written.has(path))) : files
  return withAddresses(text, shown, place).replace(
    /(\/detail\/?\?id=)([\w-]+)/g,
    (written, address: string, id: string) => (newIds.has(id) ? address + newIds.get(id) : written),
  )
}
