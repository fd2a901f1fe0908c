import { QueryClient } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { useMoveAttachments } from './attachments.ts'
import { newOptimisticId } from './optimisticIds.ts'
import { file } from './testResources.tsx'
import {
  furtherPages,
  loadAllAttachments,
  loadedAttachments,
  useAttachmentList,
} from './useAttachmentList.ts'

/** A service with files at the root, the newest first. Each cursor is the place of the next file. */
function serveFiles(count: number) {
  let files = Array.from({ length: count }, (_, place) =>
    file(`${place}`, { createdAt: new Date(2026, 0, 1, 0, 0, -place) }),
  )
  return fakeProcedures({
    'attachment.list': ({ cursor, limit }: { cursor?: string; limit: number }) => {
      const end = Number(cursor ?? 0) + limit
      const items = files.slice(end - limit, end)
      return end < files.length ? { items, nextCursor: `${end}` } : { items }
    },
    'attachment.move': ({ ids }: { ids: string[] }) => {
      files = files.filter(({ id }) => !ids.includes(id))
    },
  })
}

test('a change far down a long list loads only its first pages again', async () => {
  const calls = serveFiles(25)
  const client = new QueryClient()
  const { result, unmount } = renderHook(
    () => ({ list: useAttachmentList({ folderId: null, limit: 5 }), move: useMoveAttachments() }),
    { wrapper: providersOf(client) },
  )
  const ids = () => loadedAttachments(result.current.list.data).map(({ id }) => id)
  for (const loaded of [5, 10]) {
    await waitFor(() => expect(ids()).toHaveLength(loaded))
    await act(() => result.current.list.fetchNextPage())
  }
  await waitFor(() => expect(result.current.list.hasNextPage).toBe(false))

  const before = calls.length
  await act(() => result.current.move.mutateAsync({ ids: ['17'], folderId: 'a' }))
  await waitFor(() => expect(calls.slice(before).map(([name]) => name)).toHaveLength(3))
  await waitFor(() => expect(result.current.list.isFetching).toBe(false))
  expect(ids()).toEqual(Array.from({ length: 25 }, (_, id) => `${id}`).filter((id) => id !== '17'))

  unmount()
  reloadFileLists(client)
  expect(client.getQueriesData<{ pages: unknown[] }>({})[0]?.[1]?.pages).toHaveLength(2)
})

test('people who wait for all files of a long list do so for a few answers', async () => {
  const calls = serveFiles(300)
  const { result } = renderHook(() => useAttachmentList({ trashed: true }), {
    wrapper: providersOf(new QueryClient()),
  })
  await waitFor(() => expect(result.current.hasNextPage).toBe(true))
  const all = await act(() => loadAllAttachments(result.current))
  expect(all).toHaveLength(300)
  expect(calls).toHaveLength(5)
})

test('a further page that fails is only loaded again on request', async () => {
  let isDown = true
  fakeProcedures({
    'attachment.list': ({ cursor }: { cursor?: string }) => {
      if (!cursor) return { items: [file('a')], nextCursor: '1' }
      if (isDown) throw new Error('The service is down')
      return { items: [file('b')] }
    },
  })
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const { result } = renderHook(
    () => {
      const list = useAttachmentList()
      const ids = loadedAttachments(list.data).map(({ id }) => id)
      return { ids, loadAll: () => loadAllAttachments(list), ...furtherPages(list) }
    },
    { wrapper: providersOf(client) },
  )
  await waitFor(() => expect(result.current.loadMore).toBeDefined())
  act(() => result.current.loadMore?.())
  await waitFor(() => expect(result.current.retryMore).toBeDefined())
  expect(result.current.loadMore).toBeUndefined()
  const failure = vi.spyOn(ToastPlugin.prototype, 'error').mockReturnValue()
  await act(() => result.current.loadAll())
  expect(failure).toHaveBeenCalledExactlyOnceWith('files-not-loaded')
  await waitFor(() => expect(result.current.retryMore).toBeDefined())

  isDown = false
  act(() => result.current.retryMore?.())
  await waitFor(() => expect(result.current.ids).toEqual(['a', 'b']))
  expect(result.current.retryMore).toBeUndefined()
})

test.each([
  [{ query: '  ' }, { limit: 30 }],
  [
    { query: ' a ', folderId: null },
    { limit: 30, query: 'a', folderId: null },
  ],
  [{ query: `${'x'.repeat(199)}🌲` }, { limit: 30, query: 'x'.repeat(199) }],
])('a list of %j asks for %j', async (options, input) => {
  const calls = serveFiles(0)
  renderHook(() => useAttachmentList(options), { wrapper: providersOf(new QueryClient()) })
  await waitFor(() => expect(calls).toEqual([['attachment.list', input]]))
})

test('a folder that is not created yet is not asked for files', async () => {
  const calls = serveFiles(1)
  const { result } = renderHook(() => useAttachmentList({ folderId: newOptimisticId() }), {
    wrapper: providersOf(new QueryClient()),
  })
  expect(result.current.fetchStatus).toBe('idle')
  expect(calls).toEqual([])
})
