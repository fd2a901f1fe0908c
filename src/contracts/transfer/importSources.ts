export type ImportSource =
  | 'QUENZO'
  | 'OBSIDIAN'
  | 'GENERIC'
  | 'NOTION'
  | 'EVERNOTE'
  | 'ONENOTE'
  | 'APPLE_NOTES'
  | 'GOOGLE_KEEP'
  | 'ROAM'
  | 'JOPLIN'

interface ImportFormat {
  extension: string
  contentType: 'application/zip' | 'application/xml' | 'application/json'
}

export interface ImportSourceEntry {
  source: ImportSource
  /** These three are shown where no translation exists. */
  label: string
  formatLabel: string
  description: string
  fileFormats: readonly ImportFormat[]
}

const zip: ImportFormat = { extension: '.zip', contentType: 'application/zip' }

/** The programs from which notes can be imported, in the order in which people choose among them. */
export const IMPORT_SOURCES: readonly ImportSourceEntry[] = [
  {
    source: 'QUENZO',
    label: 'Quenzo 开源版',
    formatLabel: 'Quenzo 开源版导出 ZIP',
    description: '从 Quenzo 开源版迁移笔记、标签、附件与引用',
    fileFormats: [zip],
  },
  {
    source: 'OBSIDIAN',
    label: 'Obsidian',
    formatLabel: 'Vault ZIP',
    description: 'Markdown、Wiki 链接与附件',
    fileFormats: [zip],
  },
  {
    source: 'GENERIC',
    label: 'Markdown',
    formatLabel: 'Markdown ZIP',
    description: 'Markdown、文本与附件',
    fileFormats: [zip],
  },
  {
    source: 'NOTION',
    label: 'Notion',
    formatLabel: 'Markdown & CSV ZIP',
    description: '页面、数据库与附件',
    fileFormats: [zip],
  },
  {
    source: 'EVERNOTE',
    label: 'Evernote',
    formatLabel: 'ENEX / ZIP',
    description: '笔记、标签与内嵌附件',
    fileFormats: [{ extension: '.enex', contentType: 'application/xml' }, zip],
  },
  {
    source: 'ONENOTE',
    label: 'OneNote',
    formatLabel: 'HTML / Markdown ZIP',
    description: '导出的页面与附件',
    fileFormats: [zip],
  },
  {
    source: 'APPLE_NOTES',
    label: 'Apple Notes',
    formatLabel: 'HTML / Markdown ZIP',
    description: '导出的笔记与文件夹',
    fileFormats: [zip],
  },
  {
    source: 'GOOGLE_KEEP',
    label: 'Google Keep',
    formatLabel: 'Takeout ZIP',
    description: '正文、清单、标签与附件',
    fileFormats: [zip],
  },
  {
    source: 'ROAM',
    label: 'Roam',
    formatLabel: 'JSON / Markdown ZIP',
    description: '页面、块结构与引用',
    fileFormats: [{ extension: '.json', contentType: 'application/json' }, zip],
  },
  {
    source: 'JOPLIN',
    label: 'Joplin',
    formatLabel: 'Markdown ZIP',
    description: 'Markdown 导出与资源',
    fileFormats: [zip],
  },
]

export const findImportSource = (source: string) => IMPORT_SOURCES.find((entry) => entry.source === source)
