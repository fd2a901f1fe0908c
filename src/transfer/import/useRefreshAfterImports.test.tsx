import { QueryClient } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { ImportJob, ImportStatus } from '../../contracts/transfer/importJob.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { useRefreshAfterImports } from './useRefreshAfterImports.ts'

const jobWith = (status: ImportStatus): ImportJob => ({
  id: 'job',
  source: 'OBSIDIAN',
  status,
  errorCode: null,
  archiveSize: '1',
  expandedBytes: '1',
  detectedNoteCount: 1,
  detectedAssetCount: 0,
  importedNoteCount: status === 'COMPLETED' ? 1 : 0,
  skippedNoteCount: 0,
  importedAssetCount: 0,
  progress: 0,
})

const notes = [['note', 'list'], {}]

test.each<{ seen: ImportStatus[]; leaves?: boolean; isRefreshed: boolean }>([
  { seen: ['SCANNING', 'READY'], isRefreshed: false },
  { seen: ['SCANNING'], leaves: true, isRefreshed: false },
  { seen: ['COMPLETED'], leaves: true, isRefreshed: false },
  { seen: ['READY', 'COMPLETED'], isRefreshed: true },
  { seen: ['IMPORTING'], leaves: true, isRefreshed: true },
])('after $seen, notes are refreshed: $isRefreshed', ({ seen, leaves, isRefreshed }) => {
  const client = new QueryClient()
  client.setQueryData(notes, 'loaded')
  const { rerender, unmount } = renderHook((jobs?: ImportJob[]) => useRefreshAfterImports(jobs), {
    wrapper: providersOf(client),
  })
  for (const status of seen) rerender([jobWith(status)])
  if (leaves) unmount()
  expect(client.getQueryState(notes)?.isInvalidated).toBe(isRefreshed)
})
