import { onlineManager } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import * as uploads from '../../attachments/uploads/postFile.ts'
import { wouldAskBeforeUnload } from '../../platform/askBeforeUnload.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { waitingFiles } from '../../stores/unsent/waitingFiles.ts'
import { queryClient } from '../../transport/queryClient.ts'
import { adoptDevice } from '../../transport/session/deviceOwner.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { cacheWith, folder } from '../data/testResources.tsx'
import { useFolderUpload } from './useFolderUpload.ts'

adoptDevice('ann')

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

const photo = new File(['photo'], 'photo.jpg')

test('closing the page asks first while a dropped folder is compared with what was uploaded before', async () => {
  const compared = Promise.withResolvers()
  const calls = fakeProcedures({ 'attachment.uploads': () => compared.promise })
  vi.spyOn(uploads, 'postFile').mockResolvedValue({ id: 'photo', folderId: 'trip' })
  const { client } = cacheWith([], ['trip'])
  const { result } = renderHook(() => useFolderUpload(), { wrapper: providersOf(client) })
  const uploaded = result.current.uploadInto({ id: null, path: '' }, [{ file: photo, folder: 'trip' }])
  await waitFor(() => expect(calls).toHaveLength(1))
  expect(wouldAskBeforeUnload()).toBe(true)
  compared.resolve([])
  await uploaded
  expect(wouldAskBeforeUnload()).toBe(false)
})

test('files that are dropped before the folders have loaded go into the open one', async () => {
  fakeProcedures({ 'resourceFolder.tree': () => [folder('trip')], 'attachment.uploads': () => [] })
  const post = vi.spyOn(uploads, 'postFile').mockResolvedValue({ id: 'photo', folderId: 'trip' })
  const { client } = cacheWith([])
  const { result } = renderHook(() => useFolderUpload(), { wrapper: providersOf(client) })
  await result.current.uploadInto({ id: null, path: 'trip' }, [{ file: photo, folder: '' }])
  expect(post).toHaveBeenCalledExactlyOnceWith(photo, expect.objectContaining({ folderId: 'trip' }))
})

test('a dropped folder that another device has created since takes its files', async () => {
  const calls = fakeProcedures({
    'resourceFolder.tree': () => [folder('trip')],
    'attachment.uploads': () => [],
  })
  vi.spyOn(uploads, 'postFile').mockResolvedValue({ id: 'photo', folderId: 'trip' })
  const { client } = cacheWith([], [])
  const { result } = renderHook(() => useFolderUpload(), { wrapper: providersOf(client) })
  await result.current.uploadInto({ id: null, path: '' }, [{ file: photo, folder: 'trip' }])
  expect(calls.map(([name]) => name)).toEqual(['resourceFolder.tree', 'attachment.uploads'])
})

test('a folder that is dropped without a connection is refused at once', async () => {
  onTestFinished(() => onlineManager.setOnline(true))
  onlineManager.setOnline(false)
  const toast = vi.spyOn(ToastPlugin.prototype, 'error').mockReturnValue()
  fakeProcedures({})
  const { client } = cacheWith([])
  client.setDefaultOptions(queryClient.getDefaultOptions())
  const { result } = renderHook(() => useFolderUpload(), { wrapper: providersOf(client) })
  await result.current.uploadInto({ id: null, path: '' }, [{ file: photo, folder: 'trip' }])
  expect(toast).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('trip'))
})

test.each([
  ['are removed after a refusal', { 'resourceFolder.create': refuse }, 1],
  ['wait on after a lost connection', {}, 0],
])('files that the device has kept for a folder %s', async (_, answers, removed) => {
  vi.spyOn(ToastPlugin.prototype, 'error').mockReturnValue()
  const remove = vi.spyOn(waitingFiles, 'remove').mockResolvedValue()
  fakeProcedures({ 'resourceFolder.tree': () => [], ...answers })
  const { client } = cacheWith([], [])
  const { result } = renderHook(() => useFolderUpload(), { wrapper: providersOf(client) })
  await result.current.uploadInto({ id: null, path: '' }, [{ id: 'kept', file: photo, folder: 'trip' }])
  expect(remove).toHaveBeenCalledTimes(removed)
})

function refuse() {
  throw new Error('Too long')
}
