import type { ImportSource } from '../../../src/contracts/transfer/importSources.ts'
import { exportedPage } from '../convert/exportedPage.ts'
import { isRecord } from '../convert/noteRecord.ts'
import { type ArchiveFile, endingOf, nameOf, withoutEnding } from './ArchiveFile.ts'

type Paths = ReadonlySet<string>

/** How a program writes its archives. */
export interface ArchiveRules {
  /** Exported by Quenzo itself: texts stay as they are, and the entries have records of the notes. */
  isOwn?: boolean
  /** `paths` are those of all files in the archive. */
  isNote: (file: ArchiveFile, paths: Paths) => boolean
  /** Files that belong to the archive's format, or repeat others. */
  isSkipped?: (file: ArchiveFile, paths: Paths) => boolean
  /** The folder with the attachments, Markdown files among them. */
  fileFolder?: string
  /** Removes what the export adds to the name of a file or folder. */
  plainName?: (name: string) => string
  /** Converts markup that no other program writes. */
  convertPage?: (text: string) => string
  /** The program shows each line of a paragraph as one, where Markdown joins them. */
  keepsLines?: boolean
  /** Large exports are archives inside an archive, and long names are cut off. */
  hasParts?: boolean
}

const isMarkdown = ({ path }: ArchiveFile) => /^(?:md|markdown)$/.test(endingOf(path))

/** The id that some exports append to each name. */
const trailingId = /[ _-]?[0-9a-f]{32}(?=(?:_all)?$)/

/** A table of pages is exported twice: as it was last shown, and with all its rows. */
function isWholeTable({ path }: ArchiveFile, paths: Paths) {
  const name = withoutEnding(nameOf(path))
  if (endingOf(path) !== 'csv' || !trailingId.test(name)) return false
  return name.endsWith('_all') || !paths.has(wholeTablePath(path))
}

const wholeTablePath = (path: string) => path.replace(/\.csv$/i, '_all.csv')

const rules: Partial<Record<ImportSource, ArchiveRules>> = {
  QUENZO: {
    isOwn: true,
    isNote: isMarkdown,
    isSkipped: ({ path }) => isRecord(path),
    fileFolder: 'files/',
  },
  OBSIDIAN: { isNote: isMarkdown, keepsLines: true },
  GENERIC: { isNote: (file) => isMarkdown(file) || endingOf(file.path) === 'txt' },
  NOTION: {
    isNote: (file, paths) => isMarkdown(file) || isWholeTable(file, paths),
    isSkipped: ({ path }, paths) => endingOf(path) === 'csv' && paths.has(wholeTablePath(path)),
    plainName: (name) => name.replace(trailingId, '').replace(/_all$/, '') || name,
    convertPage: exportedPage,
    keepsLines: true,
    hasParts: true,
  },
  JOPLIN: { isNote: isMarkdown, fileFolder: '_resources/', keepsLines: true },
}

/** Undefined for programs whose archives can't be imported. */
export const archiveRulesOf = (source: ImportSource): ArchiveRules | undefined => rules[source]
