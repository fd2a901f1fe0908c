import { contributionRoutePath } from '../../apps/contributions/contributionRoutes.ts'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import type { AppEntityHit } from '../../contracts/apps/appRecord.ts'
import type { Attachment, ResourceFolder } from '../../contracts/files/resource.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { searchable } from '../../contracts/searchable.ts'
import { startOfText } from '../../contracts/startOfText.ts'
import { noteTitleOrFirstLine } from './noteHits.ts'

export type SearchResult =
  | { kind: 'note'; value: Note }
  | { kind: 'resource'; value: Attachment }
  | { kind: 'app'; value: AppEntityHit }

export const searchResultKey = ({ kind, value }: SearchResult) =>
  `${kind}:${kind === 'app' ? value.documentId : value.id}`

export const searchResultTime = ({ kind, value }: SearchResult) =>
  new Date(kind === 'resource' ? value.createdAt : value.updatedAt).getTime()

/** Whether the title that people see begins with a searchable text. Only the start is read: articles may be long. */
function beginsWith(wanted: string, { title, content }: Note): boolean {
  const start = startOfText(content, 1000)
  return searchable(noteTitleOrFirstLine({ title, content: start }, '')).startsWith(wanted)
}

/**
 * Newest first, below the notes whose title begins with the search. Of the same time, notes come first, and records of Apps
 * last. Notes found by what they mean come in the order of the answer, the best first.
 */
export function mergeResults(
  search: string,
  isByMeaning: boolean,
  notes: Note[],
  files: Attachment[],
  records: AppEntityHit[],
): SearchResult[] {
  const wanted = searchable(search.trim())
  const rankOf = (note: Note, index: number) =>
    isByMeaning ? notes.length - index : Number(beginsWith(wanted, note))
  const ranks = new Map(notes.map((note, index) => [note.id, rankOf(note, index)]))
  const rank = ({ kind, value }: SearchResult) => (kind === 'note' && ranks.get(value.id)) || 0
  return [
    ...notes.map((value): SearchResult => ({ kind: 'note', value })),
    ...files.map((value): SearchResult => ({ kind: 'resource', value })),
    ...records.map((value): SearchResult => ({ kind: 'app', value })),
  ].sort((a, b) => rank(b) - rank(a) || searchResultTime(b) - searchResultTime(a))
}

interface Places {
  folders: readonly ResourceFolder[]
  /** The Apps' entries in the sidebar. */
  contributions: readonly AppContribution[]
}

/** Where a result is shown: a file in its folder, marked. */
export function pathOfResult({ kind, value }: SearchResult, { folders, contributions }: Places): string {
  if (kind === 'note') return `/detail?id=${encodeURIComponent(value.id)}`
  if (kind === 'app') return appEntityRoute(value, contributions)
  const address = new URLSearchParams({ highlight: value.id, query: value.name })
  const folder = folders.find(({ id }) => id === value.folderId)
  if (folder) address.set('folder', folder.path)
  return `/resources?${address}`
}

/** The page of an App that opens a record, or the App in the marketplace if it has none. */
export function appEntityRoute(
  { installationId, appId, sourceId }: AppEntityHit,
  contributions: readonly AppContribution[],
): string {
  const entry = contributions.find((item) => item.installationId === installationId && item.enabled)
  return entry
    ? `${contributionRoutePath(entry)}?${new URLSearchParams({ entityId: sourceId })}`
    : `/apps/${encodeURIComponent(appId)}`
}
