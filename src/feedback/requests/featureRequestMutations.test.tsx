import { QueryClient } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { FeatureRequest } from '../../contracts/feedback/featureRequest.ts'
import { useApi } from '../../transport/api.tsx'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { useAdminUpdateFeatureRequest, useVoteFeatureRequest } from './featureRequestMutations.ts'

const request = (id: string): FeatureRequest => ({
  id,
  title: id,
  description: '',
  category: 'AI',
  roadmapStatus: 'PLANNED',
  score: 1,
  upvoteCount: 1,
  downvoteCount: 0,
  viewerVote: 1,
  commentCount: 0,
  images: [],
  author: { name: 'Ann', image: null },
  canEdit: false,
  createdAt: '2026-12-27T10:00:00.000Z',
})

/** The board with two requests on its list and its roadmap. */
function openBoard() {
  const queryClient = new QueryClient()
  const { result } = renderHook(
    () => ({ api: useApi(), vote: useVoteFeatureRequest(), update: useAdminUpdateFeatureRequest() }),
    { wrapper: providersOf(queryClient) },
  )
  const { list, roadmap, detail } = result.current.api.featureRequest
  const listKey = list.queryKey({ sort: 'newest' })
  queryClient.setQueryData(listKey, { items: [request('a'), request('b')], hasMore: false })
  queryClient.setQueryData(roadmap.queryKey(), [request('a'), request('b')])
  queryClient.setQueryData(detail.queryKey({ id: 'b' }), request('b'))
  return {
    hooks: result,
    listed: () => queryClient.getQueryData(listKey)?.items,
    planned: () => queryClient.getQueryData(roadmap.queryKey()),
    detailOf: (id: string) => queryClient.getQueryData(detail.queryKey({ id })),
  }
}

test('a changed stage moves a request to the front of the roadmap, or off it', async () => {
  const answer = { ...request('b'), viewerVote: null }
  fakeProcedures({ 'featureRequest.adminUpdate': (input) => ({ ...answer, ...Object(input) }) })
  const { hooks, listed, planned, detailOf } = openBoard()
  await act(() => hooks.current.update.mutateAsync({ id: 'b', roadmapStatus: 'COMPLETED' }))
  expect(planned()?.map(({ id }) => id)).toEqual(['b', 'a'])
  expect(listed()?.[1]).toMatchObject({ roadmapStatus: 'COMPLETED', viewerVote: 1 })
  await act(() => hooks.current.update.mutateAsync({ id: 'b', roadmapStatus: null }))
  expect(planned()?.map(({ id }) => id)).toEqual(['a'])
  expect(detailOf('b')).toMatchObject({ roadmapStatus: null })
})

test('a hidden request leaves every list', async () => {
  fakeProcedures({ 'featureRequest.adminUpdate': () => request('b') })
  const { hooks, listed, planned, detailOf } = openBoard()
  await act(() => hooks.current.update.mutateAsync({ id: 'b', hidden: true }))
  expect([listed(), planned()].map((items) => items?.map(({ id }) => id))).toEqual([['a'], ['a']])
  expect(detailOf('b')).toBeUndefined()
})

test('a vote changes every copy of its request, and a failed one none', async () => {
  fakeProcedures({ 'featureRequest.vote': () => ({ score: 0, viewerVote: 0 }) })
  const { hooks, listed, planned, detailOf } = openBoard()
  await act(() => hooks.current.vote.mutateAsync({ id: 'b', value: 0 }))
  for (const copy of [listed()?.[1], planned()?.[1], detailOf('b')]) {
    expect(copy).toMatchObject({ score: 0, viewerVote: 0, upvoteCount: 1 })
  }
  fakeProcedures({})
  await act(() => expect(hooks.current.vote.mutateAsync({ id: 'a', value: 0 })).rejects.toThrow())
  expect(listed()?.[0]).toEqual(request('a'))
})
