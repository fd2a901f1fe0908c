import type { FolderMode } from '../../../src/contracts/transfer/importJob.ts'
import { type ArchiveFile, endingOf, folderOf, nameOf, withoutEnding } from '../archive/ArchiveFile.ts'
import type { ArchiveRules } from '../archive/archiveRules.ts'
import { convertMarkup, type Links } from './convertMarkup.ts'
import { csvTable } from './csvTable.ts'
import { escapeAroundAddresses } from './escapeText.ts'
import { type FromLocal, readProperties } from './frontMatter.ts'
import { folderTags, givenTag, withTags } from './tags.ts'

export interface FolderRule {
  folderMode: FolderMode
  rootTagPath: string | null
}

/** File names replace special characters, so titles are compared by letters and digits only. */
const letters = (text: string) => text.toLowerCase().replace(/[^\p{L}\p{N}]/gu, '')

/** Looks below lines of tags: people write them above the heading, too. */
function beginsWithTitle(text: string, title: string, isCut: boolean): boolean {
  const first = text.split('\n').find((line) => /^\s*(?!#[^\s#])\S/.test(line)) ?? ''
  const [begun, wanted] = [letters(first), letters(title)]
  if (wanted === '') return first.replace(/^#+\s*/, '').trim() === title
  return begun === wanted || (isCut && first.startsWith('# ') && begun.startsWith(wanted))
}

/** Files are often named after their day and first line: the title says both, so the line would repeat it. */
function withoutRepeatedHeading(body: string, title: string): string {
  const [line = '', heading = ''] = /^(?:# )?(.+)(?:\n\n|$)/.exec(body) ?? []
  const [, undated] = /^\d{8}(.+)/.exec(letters(title)) ?? []
  return undated === letters(heading) ? body.slice(line.length).replace(/^\s*\n/, '') : body
}

/** Uses a fence longer than any run of backticks in the text. */
function asCode(source: string): string {
  const longest = Math.max(2, ...[...source.matchAll(/`+/g)].map(([run]) => run.length))
  const fence = '`'.repeat(longest + 1)
  return `${fence}yaml\n${source}\n${fence}`
}

interface ForeignNoteOptions {
  links: Links
  rules: ArchiveRules
  folders: FolderRule
  fromLocal?: FromLocal
  isDayFirst: boolean
}

/** Converts a note from another program. */
export function foreignNote(
  file: ArchiveFile,
  source: string,
  { links, rules, folders, fromLocal, isDayFirst }: ForeignNoteOptions,
) {
  const { plainName = (name) => name, convertPage = (text) => text, hasParts = false } = rules
  const isTable = endingOf(file.path) === 'csv'
  const isPlainText = endingOf(file.path) === 'txt'
  const keepsLines = rules.keepsLines || isPlainText
  const {
    title: givenTitle,
    tags,
    rest,
    text,
    createdAt,
    updatedAt,
  } = readProperties(isTable ? '' : convertPage(source), fromLocal, isDayFirst)
  const title = givenTitle ?? plainName(withoutEnding(nameOf(file.path)))
  const body = isTable ? csvTable(source) : convertMarkup(text, links, keepsLines, isPlainText)
  // Exports truncate long file names, but the text starts with the full title.
  const heading = beginsWithTitle(text, title, hasParts) ? '' : `# ${escapeAroundAddresses(title)}\n\n`
  const written = (heading + withoutRepeatedHeading(body.replace(/^\s*\n/, '').trimEnd(), title)).trim()
  // Cards show the beginning.
  const content = [written, rest && asCode(rest)].filter(Boolean).join('\n\n')
  const folder = folderOf(file.path)
  const names = folder === '' ? [] : folder.split('/').map(plainName)
  const created = createdAt ?? file.modifiedAt
  return {
    content: withTags(content, [
      ...folderTags(names, folders.folderMode, folders.rootTagPath),
      ...tags.map(givenTag),
    ]),
    createdAt: created,
    updatedAt: updatedAt ?? (createdAt && createdAt > file.modifiedAt ? createdAt : file.modifiedAt),
  }
}
