import type { InfiniteData, QueryKey } from '@tanstack/react-query'
import type { z } from 'zod'
import { fileOrder } from '../../contracts/files/fileOrder.ts'
import { isByName } from '../../contracts/files/isByName.ts'
import type { Attachment, AttachmentListPage, ResourceFolder } from '../../contracts/files/resource.ts'
import type { attachmentInputs } from '../../contracts/files/resourceInputs.ts'
import { matchesSearch } from '../../contracts/searchable.ts'

export type AttachmentListInput = z.input<typeof attachmentInputs.list>

export interface CachedResourceList {
  /** Holds the input of the list. */
  key: QueryKey
  data: InfiniteData<AttachmentListPage>
}

export interface ResourceCacheState {
  folders: ResourceFolder[]
  lists: CachedResourceList[]
}

/** Has no side effects: it is applied again over newer data. */
export type Patch = (state: ResourceCacheState) => ResourceCacheState

/** Changes files in every cached list. `change` returns null to remove a file; `extra` files are added. */
export function patchResourceLists(
  state: ResourceCacheState,
  ids: string[],
  change: (file: Attachment) => Attachment | null,
  extra: Attachment[] = [],
): ResourceCacheState {
  const known = filesById(state, new Set(ids))
  const changed = new Map<string, Attachment | null>()
  for (const id of ids) {
    const file = known.get(id)
    if (file) changed.set(id, change(file))
  }
  const candidates = [...[...changed.values()].filter((file) => file !== null), ...extra]
  return { ...state, lists: state.lists.map((list) => patchList(list, changed, candidates)) }
}

/** The first occurrence of each file. */
function filesById({ lists }: ResourceCacheState, ids: Set<string>) {
  const files = new Map<string, Attachment>()
  for (const file of cachedFiles(lists)) if (ids.has(file.id) && !files.has(file.id)) files.set(file.id, file)
  return files
}

export const cachedFiles = (lists: CachedResourceList[]): Attachment[] =>
  lists.flatMap(({ data }) => data.pages.flatMap(({ items }) => items))

function patchList(
  list: CachedResourceList,
  changed: Map<string, Attachment | null>,
  candidates: Attachment[],
): CachedResourceList {
  const { key, data } = list
  const input = inputOf(key)
  const present = new Set<string>()
  const pages = data.pages.map((page) => {
    const items = page.items.flatMap((old) => {
      const file = changed.has(old.id) ? changed.get(old.id) : old
      if (!file || !admits(input, file)) return []
      present.add(file.id)
      return file
    })
    const isSame = items.length === page.items.length && items.every((file, at) => file === page.items[at])
    return isSame ? page : { ...page, items }
  })
  const added = candidates.filter((file) => !present.has(file.id) && admits(input, file))
  const [first, ...others] = pages
  const next =
    first && added.length > 0 ? [{ ...first, items: [...added, ...first.items] }, ...others] : pages
  if (next.every((page, at) => page === data.pages[at])) return list
  return { key, data: { ...data, pages: isByName(input) ? inOrder(next, input.language) : next } }
}

/** As the service lists the files of a folder. */
function inOrder(pages: AttachmentListPage[], language?: string): AttachmentListPage[] {
  const items = pages.flatMap((page) => page.items).sort(fileOrder(language))
  return pages.map((page) => ({ ...page, items: items.splice(0, page.items.length) }))
}

/** Whether the service would list the file for this input. */
function admits(
  { folderId, filter, trashed = false, query }: AttachmentListInput,
  file: Attachment,
): boolean {
  return (
    file.trashed === trashed &&
    (folderId === undefined || file.folderId === folderId) &&
    (filter !== 'unfiled' || file.folderId === null) &&
    (filter !== 'with-note' || file.noteId !== null) &&
    (!query || matchesSearch(file.name, query))
  )
}

const inputOf = ([, options]: QueryKey): AttachmentListInput => (hasInput(options) ? options.input : {})

const hasInput = (part: unknown): part is { input: AttachmentListInput } =>
  typeof part === 'object' && part !== null && 'input' in part && part.input !== undefined

/** Changes a folder. If its path changes, the folders inside it follow. */
export function patchFolder(
  state: ResourceCacheState,
  key: string,
  change: (folder: ResourceFolder) => ResourceFolder,
): ResourceCacheState {
  const old = findFolder(state, key)
  if (!old) return state
  const changed = change(old)
  return {
    ...state,
    folders: state.folders.map((folder) => {
      if (folder === old) return changed
      if (!isInside(folder.path, old.path)) return folder
      return { ...folder, path: changed.path + folder.path.slice(old.path.length) }
    }),
  }
}

/** Removes a folder with those inside it. Their files go to the trash. */
export function patchFolderAway(state: ResourceCacheState, key: string): ResourceCacheState {
  const top = findFolder(state, key)
  if (!top) return state
  const gone = state.folders.filter(({ path }) => path === top.path || isInside(path, top.path))
  const folderIds = new Set<string | null>(gone.map(({ id }) => id))
  const files = cachedFiles(state.lists).filter(({ folderId }) => folderIds.has(folderId))
  const patched = patchResourceLists(state, [...new Set(files.map(({ id }) => id))], (file) => ({
    ...file,
    trashed: true,
  }))
  return { ...patched, folders: state.folders.filter((folder) => !gone.includes(folder)) }
}

const findFolder = ({ folders }: ResourceCacheState, key: string) =>
  folders.find(({ id, optimisticKey }) => id === key || optimisticKey === key)

const isInside = (path: string, parent: string) => path.startsWith(`${parent}/`)
