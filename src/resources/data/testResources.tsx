import { QueryClient } from '@tanstack/react-query'
import type { Attachment, AttachmentListPage, ResourceFolder } from '../../contracts/files/resource.ts'
import type { AttachmentListInput } from './resourcePatches.ts'

export const file = (id: string, values: Partial<Attachment> = {}): Attachment => ({
  id,
  name: `${id}.txt`,
  path: `/api/file/${id}.txt`,
  mime: 'text/plain',
  size: 1,
  folderId: null,
  folderPath: null,
  noteId: null,
  trashed: false,
  createdAt: '2026-01-01T00:00:00.000Z',
  ...values,
})

export const folder = (path: string): ResourceFolder => ({
  id: path,
  name: path.split('/').at(-1) ?? '',
  path,
  sortOrder: 0,
  createdAt: '2026-01-01T00:00:00.000Z',
})

export const treeKey = [['resourceFolder', 'tree'], { type: 'query' }]
export const listKey = (input: AttachmentListInput) => [['attachment', 'list'], { input, type: 'infinite' }]

/** A cache with lists of files, each of one page, and folders. */
export function cacheWith(lists: [input: AttachmentListInput, files: Attachment[]][], folders?: string[]) {
  const client = new QueryClient()
  if (folders) client.setQueryData(treeKey, folders.map(folder))
  for (const [input, items] of lists) {
    client.setQueryData(listKey(input), { pages: [{ items }], pageParams: [null] })
  }
  return {
    client,
    ids: (input: AttachmentListInput) =>
      client
        .getQueryData<{ pages: AttachmentListPage[] }>(listKey(input))
        ?.pages.flatMap(({ items }) => items.map(({ id }) => id)),
    names: (input: AttachmentListInput) =>
      client
        .getQueryData<{ pages: AttachmentListPage[] }>(listKey(input))
        ?.pages.flatMap(({ items }) => items.map(({ name }) => name)),
    paths: () => client.getQueryData<ResourceFolder[]>(treeKey)?.map(({ path }) => path),
  }
}
