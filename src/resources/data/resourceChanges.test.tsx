import { renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { ResourceFolder } from '../../contracts/files/resource.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { onTagsRefresh } from '../../transport/event.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { announceChange } from '../browser/announceChange.ts'
import {
  useDeleteAttachments,
  useDuplicateAttachments,
  useEmptyAttachmentTrash,
  useMoveAttachments,
  usePurgeAttachments,
  useRenameAttachment,
  useRestoreAttachments,
} from './attachments.ts'
import { newOptimisticId } from './optimisticIds.ts'
import {
  useCreateFolder,
  useDeleteFolder,
  useMoveFolder,
  useRenameFolder,
  useResourceFolders,
} from './resourceFolders.ts'
import { cacheWith, file, folder, treeKey } from './testResources.tsx'
import { useUndoDeletion } from './useUndoDeletion.ts'

const useChanges = () => ({
  rename: useRenameAttachment(),
  remove: useDeleteAttachments(),
  move: useMoveAttachments(),
  duplicate: useDuplicateAttachments(),
  restore: useRestoreAttachments(),
  purge: usePurgeAttachments(),
  emptyTrash: useEmptyAttachmentTrash(),
  createFolder: useCreateFolder(),
  renameFolder: useRenameFolder(),
  moveFolder: useMoveFolder(),
  deleteFolder: useDeleteFolder(),
  undo: useUndoDeletion(),
})
type Changes = ReturnType<typeof useChanges>

const root = { folderId: null }
const inA = { folderId: 'a' }
const linked = { filter: 'with-note' } as const
const found = { query: 'One' }
const trash = { trashed: true }

/** Files at the root and in the folder "a", one of them in a note, and one in the trash. */
function openFiles() {
  const one = file('one')
  const two = file('two', { folderId: 'a', noteId: 'note' })
  const old = file('old', { trashed: true })
  const cache = cacheWith(
    [
      [root, [one]],
      [inA, [two]],
      [linked, [two]],
      [found, [one]],
      [trash, [old]],
    ],
    ['a', 'a/b', 'ab'],
  )
  const { result } = renderHook(useChanges, { wrapper: providersOf(cache.client) })
  const shown = () => ({
    root: cache.ids(root),
    inA: cache.ids(inA),
    linked: cache.ids(linked),
    found: cache.ids(found),
    trash: cache.ids(trash),
    paths: cache.paths(),
  })
  return { ...cache, changes: result.current, shown }
}

test.each<{ procedure: string; change: (changes: Changes) => Promise<unknown>; shows: object }>([
  {
    procedure: 'attachment.rename',
    change: ({ rename }) => rename.mutateAsync({ id: 'two', name: 'Phone.txt' }),
    shows: { found: ['two', 'one'], inA: ['two'] },
  },
  {
    procedure: 'attachment.rename',
    change: ({ rename }) => rename.mutateAsync({ id: 'one', name: 'first.txt' }),
    shows: { found: [], root: ['one'] },
  },
  {
    procedure: 'attachment.move',
    change: ({ move }) => move.mutateAsync({ ids: ['two'], folderId: null }),
    shows: { root: ['two', 'one'], inA: [], linked: ['two'] },
  },
  {
    procedure: 'attachment.deleteMany',
    change: ({ remove }) => remove.mutateAsync({ ids: ['two'] }),
    shows: { root: ['one'], inA: [], linked: [], trash: ['two', 'old'] },
  },
  {
    procedure: 'attachment.restore',
    change: ({ restore }) => restore.mutateAsync({ ids: ['old'] }),
    shows: { root: ['old', 'one'], trash: [], found: ['one'] },
  },
  {
    procedure: 'attachment.purge',
    change: ({ purge }) => purge.mutateAsync({ ids: ['old'] }),
    shows: { root: ['one'], trash: [] },
  },
  {
    procedure: 'attachment.emptyTrash',
    change: ({ emptyTrash }) => emptyTrash.mutateAsync(),
    shows: { root: ['one'], trash: [] },
  },
  {
    procedure: 'attachment.duplicate',
    change: ({ duplicate }) => duplicate.mutateAsync({ ids: ['two'] }),
    shows: { inA: [expect.stringMatching(/^optimistic:/), 'two'], linked: ['two'] },
  },
  {
    procedure: 'resourceFolder.create',
    change: ({ createFolder }) =>
      createFolder.mutateAsync({ name: 'c', parentPath: 'a', optimisticId: newOptimisticId() }),
    shows: { paths: ['a', 'a/b', 'ab', 'a/c'] },
  },
  {
    procedure: 'resourceFolder.rename',
    change: ({ renameFolder }) => renameFolder.mutateAsync({ id: 'a', name: 'z' }),
    shows: { paths: ['z', 'z/b', 'ab'], inA: ['two'] },
  },
  {
    procedure: 'resourceFolder.move',
    change: ({ moveFolder }) => moveFolder.mutateAsync({ id: 'a/b', newParentPath: '' }),
    shows: { paths: ['a', 'b', 'ab'] },
  },
  {
    procedure: 'resourceFolder.delete',
    change: ({ deleteFolder }) => deleteFolder.mutateAsync({ id: 'a' }),
    shows: { paths: ['ab'], inA: [], linked: [], trash: ['two', 'old'] },
  },
])('a refused $procedure leaves the screen alone, and the next change stays', async (one) => {
  const refused = Promise.withResolvers()
  const unanswered = new Promise(() => {})
  fakeProcedures({ 'attachment.move': () => unanswered, [one.procedure]: () => refused.promise })
  const { changes, shown, names } = openFiles()
  const before = shown()
  const call = one.change(changes)
  await waitFor(() => expect(shown()).toMatchObject(one.shows))
  changes.rename.mutate({ id: 'one', name: 'next one.txt' })
  await waitFor(() => expect(names(root)).toContain('next one.txt'))
  refused.reject(new Error('No room'))
  await expect(call).rejects.toThrow('No room')
  expect(shown()).toEqual(before)
  expect(names(root)).toEqual(['next one.txt'])
})

test('a folder can be renamed, filled and deleted before the service has created it', async () => {
  const created = Promise.withResolvers<ResourceFolder>()
  const calls = fakeProcedures({
    'resourceFolder.create': () => created.promise,
    'resourceFolder.rename': ({ name }: { name: string }) => ({ ...folder(name), id: 'new' }),
    'attachment.move': () => null,
  })
  const { changes, client, paths } = openFiles()
  const optimisticId = newOptimisticId()
  const all = [
    changes.createFolder.mutateAsync({ name: 'draft', parentPath: '', optimisticId }),
    changes.renameFolder.mutateAsync({ id: optimisticId, name: 'final' }),
    changes.move.mutateAsync({ ids: ['one'], folderId: optimisticId }),
  ]
  await waitFor(() => expect(paths()).toContain('final'))
  created.resolve({ ...folder('draft'), id: 'new' })
  await Promise.all(all)
  expect(client.getQueryData<ResourceFolder[]>(treeKey)?.at(-1)).toMatchObject({
    id: 'new',
    path: 'final',
    optimisticKey: optimisticId,
  })
  expect(calls.slice(1)).toEqual([
    ['resourceFolder.rename', { id: 'new', name: 'final' }],
    ['attachment.move', { ids: ['one'], folderId: 'new' }],
  ])
})

test('a new folder whose answer was lost is sent once more, under the same id', async () => {
  const calls = fakeProcedures({ 'resourceFolder.create': () => ({ ...folder('c'), id: 'new' }) })
  const { changes, paths } = openFiles()
  vi.spyOn(window, 'fetch').mockImplementationOnce(async (...request) => {
    await fetch(...request)
    throw new TypeError('Failed to fetch')
  })
  await changes.createFolder.mutateAsync({ name: 'c', parentPath: '', optimisticId: newOptimisticId() })
  expect(calls).toEqual([calls[1], calls[1]])
  expect(paths()).toContain('c')
})

test('what was built on a refused folder is refused too', async () => {
  const calls = fakeProcedures({
    'resourceFolder.create': () => {
      throw new Error('No room')
    },
  })
  const { changes, shown } = openFiles()
  const before = shown()
  const optimisticId = newOptimisticId()
  const create = changes.createFolder.mutateAsync({ name: 'c', parentPath: '', optimisticId })
  const move = changes.move.mutateAsync({ ids: ['one'], folderId: optimisticId })
  await expect(create).rejects.toThrow('No room')
  await expect(move).rejects.toThrow('The resource could not be saved. Please try again.')
  expect(shown()).toEqual(before)
  expect(calls).toHaveLength(1)
})

test('many files go in parts, and those that the service has accepted stay deleted', async () => {
  const ids = Array.from({ length: 450 }, (_, index) => `file ${index}`)
  const cache = cacheWith([[root, ids.map((id) => file(id))]])
  const { result } = renderHook(useChanges, { wrapper: providersOf(cache.client) })
  const refreshed = vi.fn()
  const unsubscribe = onTagsRefresh(refreshed)
  const calls = fakeProcedures({
    'attachment.deleteMany': ({ ids }: { ids: string[] }) => {
      if (ids.includes('file 200')) throw new Error('No room')
    },
  })
  await expect(result.current.remove.mutateAsync({ ids, alsoDeleteNotes: true })).rejects.toThrow('No room')
  expect(calls).toHaveLength(2)
  expect(cache.ids(root)).toEqual(ids.slice(200))
  expect(refreshed).toHaveBeenCalledOnce()
  unsubscribe()
})

test('files that were deleted before a failure are counted, and can be taken back', async () => {
  const messages = vi.spyOn(ToastPlugin.prototype, 'success').mockReturnValue('')
  const failures = vi.spyOn(ToastPlugin.prototype, 'error').mockReturnValue()
  const ids = Array.from({ length: 450 }, (_, index) => `file ${index}`)
  fakeProcedures({
    'attachment.deleteMany': ({ ids }: { ids: string[] }) => {
      if (ids.includes('file 200')) throw new Error('No room')
      return { noteIds: ['note'] }
    },
  })
  const undo = vi.fn()
  const isDone = await announceChange(openFiles().changes.remove.mutateAsync({ ids }), 'now-in-trash', {
    count: ids.length,
    undo: (parts) => () => undo(parts),
  })
  expect(isDone).toBe(false)
  expect(failures).toHaveBeenCalledOnce()
  expect(messages).toHaveBeenCalledExactlyOnceWith('now-in-trash · 200', expect.any(Function))
  undo.mockResolvedValue(null)
  await messages.mock.lastCall?.[1]?.()
  expect(undo).toHaveBeenCalledWith([{ noteIds: ['note'] }])
})

test('a note that is gone for good keeps no other from coming back with its files', async () => {
  const calls = fakeProcedures({
    'attachment.restore': () => null,
    'note.restore': ({ id }: { id: string }) => {
      if (id === 'gone') throw new Error('No such note', { cause: 'NOT_FOUND' })
    },
  })
  await openFiles().changes.undo({ fileIds: ['one'], noteIds: ['gone', 'kept'] })
  expect(calls).toContainEqual(['note.restore', { id: 'kept', isUndo: true }])
})

test('a copy can be renamed, deleted and brought back before the service has made it', async () => {
  const copied = Promise.withResolvers()
  const calls = fakeProcedures({
    'attachment.duplicate': () => copied.promise,
    'attachment.deleteMany': () => ({ noteIds: [] }),
    'attachment.restore': () => null,
    'attachment.rename': ({ id, name }: { id: string; name: string }) => file(id, { name }),
  })
  const { changes, ids, names } = openFiles()
  const copy = changes.duplicate.mutateAsync({ ids: ['one'] })
  await waitFor(() => expect(names(root)).toEqual(['one copy.txt', 'one.txt']))
  const id = ids(root)?.[0] ?? ''
  const rename = changes.rename.mutateAsync({ id, name: 'other.txt' })
  const removal = changes.remove.mutateAsync({ ids: [id] })
  const undo = changes.undo({ fileIds: [id] })
  copied.resolve({ items: [file('copy', { name: 'one copy.txt' })] })
  await Promise.all([copy, rename, removal, undo])
  expect(calls.slice(1, 4)).toEqual([
    ['attachment.rename', { id: 'copy', name: 'other.txt' }],
    ['attachment.deleteMany', { ids: ['copy'] }],
    ['attachment.restore', { ids: ['copy'], isUndo: true }],
  ])
})

test('a file that is moved into a folder or renamed there stands there by name', async () => {
  fakeProcedures({
    'attachment.move': () => null,
    'attachment.rename': ({ id, name }: { id: string; name: string }) => file(id, { folderId: 'a', name }),
  })
  const inFolder = ['a', 'z'].map((id) => file(id, { folderId: 'a' }))
  const { client, ids } = cacheWith(
    [
      [root, [file('one')]],
      [inA, inFolder],
    ],
    ['a'],
  )
  const { result } = renderHook(useChanges, { wrapper: providersOf(client) })
  await result.current.move.mutateAsync({ ids: ['one'], folderId: 'a' })
  expect(ids(inA)).toEqual(['a', 'one', 'z'])
  await result.current.rename.mutateAsync({ id: 'a', name: 'zoo.txt' })
  expect(ids(inA)).toEqual(['one', 'z', 'a'])
})

test('a change lets the first load of the folders go on, and has them loaded once more', async () => {
  const loaded = Promise.withResolvers()
  const calls = fakeProcedures({
    'resourceFolder.tree': () => loaded.promise,
    'attachment.move': () => null,
    'attachment.list': () => ({ items: [] }),
  })
  const { client, paths } = cacheWith([[root, [file('one')]]])
  const { result } = renderHook(() => ({ ...useChanges(), folders: useResourceFolders() }), {
    wrapper: providersOf(client),
  })
  const loads = () => calls.filter(([name]) => name === 'resourceFolder.tree').length
  await waitFor(() => expect(loads()).toBe(1))
  await result.current.move.mutateAsync({ ids: ['one'], folderId: 'a' })
  expect(paths()).toBeUndefined()
  loaded.resolve([folder('a')])
  await waitFor(() => expect(loads()).toBe(2))
  expect(paths()).toEqual(['a'])
})
