import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { Attachment } from '../../contracts/files/resource.ts'
import { file } from '../data/testResources.tsx'
import { selectAll } from './selectAll.ts'
import { useFinderSelection } from './useFinderSelection.ts'

test.each([
  { meanwhile: undefined, ids: ['a', 'b', 'c'] },
  { meanwhile: 'b', ids: ['b'] },
])('files that load late join the selection, unless it was changed: $ids', async ({ meanwhile, ids }) => {
  const files = ['a', 'b', 'c'].map((id) => file(id))
  const rest = Promise.withResolvers<Attachment[]>()
  const { result } = renderHook(() => useFinderSelection(files))
  const selecting = act(() => selectAll(result.current, files.slice(0, 2), () => rest.promise))
  expect([...result.current.snapshot()]).toEqual(['a', 'b'])
  if (meanwhile) act(() => result.current.selectOnly(meanwhile))
  rest.resolve(files)
  await selecting
  expect([...result.current.selectedIds]).toEqual(ids)
})
