import {
  findImportSource,
  IMPORT_SOURCES,
  type ImportSource,
  type ImportSourceEntry,
} from '../../contracts/transfer/importSources.ts'
import type { FeatureFlags } from '../../stores/featureFlags/featureFlags.ts'
import type { Translate } from '../../texts/useTranslation.ts'

interface SourceLook {
  flag: keyof FeatureFlags
  icon: string
  /** Brand colour of the logo. Black logos use the text colour. */
  color?: string
  picture?: string
}

const looks: Record<ImportSource, SourceLook> = {
  QUENZO: { flag: 'import.quenzo', icon: 'tabler:file-zip', picture: '/logo.png' },
  OBSIDIAN: { flag: 'import.obsidian', icon: 'logos:obsidian-icon', color: '#7c3aed' },
  GENERIC: { flag: 'import.generic-markdown', icon: 'logos:markdown' },
  NOTION: { flag: 'import.notion', icon: 'logos:notion-icon' },
  EVERNOTE: { flag: 'import.evernote', icon: 'simple-icons:evernote', color: '#00a82d' },
  ONENOTE: { flag: 'import.onenote', icon: 'simple-icons:microsoftonenote', color: '#7719aa' },
  APPLE_NOTES: { flag: 'import.apple-notes', icon: 'simple-icons:apple' },
  GOOGLE_KEEP: { flag: 'import.google-keep', icon: 'logos:google-keep', color: '#ffba00' },
  ROAM: { flag: 'import.roam', icon: 'simple-icons:roamresearch', color: '#5c7080' },
  JOPLIN: { flag: 'import.joplin', icon: 'simple-icons:joplin', color: '#1071d3' },
}

export type SourceWithIcon = ImportSourceEntry & SourceLook

export const importSourcesWithIcons: readonly SourceWithIcon[] = IMPORT_SOURCES.map((entry) => ({
  ...entry,
  ...looks[entry.source],
}))

export const importSourceEntry = (source: ImportSource) =>
  importSourcesWithIcons.find((entry) => entry.source === source)

export const availableImportSources = (flags: FeatureFlags) =>
  importSourcesWithIcons.filter(({ flag }) => flags[flag])

type SourceText = 'label' | 'description' | 'format'

/** The translated text, or the one in the catalogue. */
export function sourceText(t: Translate, source: ImportSource, part: SourceText): string {
  const entry = findImportSource(source)
  const fallback = { label: entry?.label, description: entry?.description, format: entry?.formatLabel }[part]
  return t(`import-source-${source}-${part}`, fallback ?? source)
}

const formatsOf = (source: ImportSource) => findImportSource(source)?.fileFormats ?? []

/** Value for the `accept` attribute. */
export const importAcceptList = (source: ImportSource): string =>
  formatsOf(source)
    .flatMap(({ extension, contentType }) => [extension, contentType])
    .join(',')

/** Detects the format by the file extension. */
export const matchImportFormat = (source: ImportSource, fileName: string) =>
  formatsOf(source).find(({ extension }) => extension === `.${fileName.toLowerCase().split('.').at(-1)}`)
