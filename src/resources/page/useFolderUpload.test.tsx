import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { cacheWith, folder } from '../data/testResources.tsx'
import { useFolderUpload } from './useFolderUpload.ts'

test('a dropped folder that is refused is named, and the others are created', async () => {
  const toast = vi.spyOn(ToastPlugin.prototype, 'error').mockReturnValue()
  const calls = fakeProcedures({
    'resourceFolder.create': ({ name }: { name: string }) => {
      if (name === 'long') throw new Error('Too long')
      return folder(name)
    },
  })
  const { client } = cacheWith([])
  const { result } = renderHook(() => useFolderUpload(), { wrapper: providersOf(client) })
  const dropped = ['long/inner', 'long', 'trip/day'].map((path) => ({ folder: path }))
  await result.current.uploadInto({ id: null, path: '' }, dropped)
  expect(calls.map(([, input]) => input)).toMatchObject([{ name: 'long' }, { name: 'trip' }, { name: 'day' }])
  expect(toast).toHaveBeenCalledExactlyOnceWith('long: Too long')
})
