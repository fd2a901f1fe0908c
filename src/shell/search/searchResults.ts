import type { Attachment, ResourceFolder } from '../../contracts/files/resource.ts'
import type { Note } from '../../contracts/notes/note.ts'

export type SearchResult = { kind: 'note'; value: Note } | { kind: 'resource'; value: Attachment }

export const searchResultKey = ({ kind, value }: SearchResult) => `${kind}:${value.id}`

export const searchResultTime = ({ kind, value }: SearchResult) =>
  new Date(kind === 'note' ? value.updatedAt : value.createdAt).getTime()

/** Newest first. Of the same time, notes come first. */
export const mergeResults = (notes: Note[], files: Attachment[]): SearchResult[] =>
  [
    ...notes.map((value): SearchResult => ({ kind: 'note', value })),
    ...files.map((value): SearchResult => ({ kind: 'resource', value })),
  ].sort((a, b) => searchResultTime(b) - searchResultTime(a))

/** Where a result is shown: a file in its folder, marked. */
export function pathOfResult({ kind, value }: SearchResult, folders: ResourceFolder[]): string {
  if (kind === 'note') return `/detail?id=${encodeURIComponent(value.id)}`
  const address = new URLSearchParams({ highlight: value.id, query: value.name })
  const folder = folders.find(({ id }) => id === value.folderId)
  if (folder) address.set('folder', folder.path)
  return `/resources?${address}`
}
