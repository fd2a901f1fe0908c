import type { ImportSource } from '../../../src/contracts/transfer/importSources.ts'
import { type ArchiveFile, endingOf, nameOf, withoutEnding } from './ArchiveFile.ts'

export interface SortedArchive {
  notes: ArchiveFile[]
  /** Everything else. */
  files: ArchiveFile[]
}

/** Bytes. A longer text is no note that anybody could open; it comes as a file. */
const longestNote = 10_000_000

export const isReadable = ({ size }: ArchiveFile) => size <= longestNote

/** Folders in which a program keeps the files of notes, Markdown files among them. */
const fileFolders: Partial<Record<ImportSource, string>> = { QUENZO: 'files/', JOPLIN: '_resources/' }

const textEndings = new Set(['md', 'markdown'])

/** The id that some exports put behind each name. */
const trailingId = /[ _-]?[0-9a-f]{32}(?=(?:_all)?$)/

/** A table of pages is exported twice: as it was last shown, and with all its rows. */
function isTable({ path }: ArchiveFile, paths: ReadonlySet<string>) {
  const name = withoutEnding(nameOf(path))
  if (endingOf(path) !== 'csv' || !trailingId.test(name)) return false
  return name.endsWith('_all') || !paths.has(path.replace(/\.csv$/i, '_all.csv'))
}

const isShownTable = ({ path }: ArchiveFile, paths: ReadonlySet<string>) =>
  endingOf(path) === 'csv' && paths.has(path.replace(/\.csv$/i, '_all.csv'))

/** Where an export keeps what is too long for the comment of a note's entry. */
const isDetails = ({ path }: ArchiveFile) => path.startsWith('details/')

/** Tells which files of an archive are notes. */
export function sortArchive(files: readonly ArchiveFile[], source: ImportSource): SortedArchive {
  const all = source === 'QUENZO' ? files.filter((file) => !isDetails(file)) : files
  const paths = new Set(all.map(({ path }) => path))
  const isNote = (file: ArchiveFile) => {
    const folder = fileFolders[source]
    if (!isReadable(file) || (folder && file.path.startsWith(folder))) return false
    const ending = endingOf(file.path)
    if (source === 'NOTION' && isTable(file, paths)) return true
    return textEndings.has(ending) || (source === 'GENERIC' && ending === 'txt')
  }
  const wanted = source === 'NOTION' ? all.filter((file) => !isShownTable(file, paths)) : all
  return { notes: wanted.filter(isNote), files: wanted.filter((file) => !isNote(file)) }
}

/** A name as people know it. */
export const plainName = (name: string, source: ImportSource) =>
  source === 'NOTION' ? name.replace(trailingId, '').replace(/_all$/, '') || name : name
