import { renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { newOptimisticId } from './optimisticIds.ts'
import { useCreateFolder } from './resourceFolders.ts'
import { cacheWith, folder, listKey } from './testResources.tsx'
import { useUploadAttachments } from './useUploadAttachments.ts'

const photos = (...names: string[]) => names.map((name) => new File(['photo'], name))

/** A service that answers uploads only when `receive` is called. `arriving` are those that it has not answered. */
function startUploads(answers: Parameters<typeof fakeProcedures>[0] = {}) {
  const calls = fakeProcedures({ 'attachment.move': () => null, ...answers })
  const arriving: FakeUpload[] = []
  class FakeUpload extends EventTarget {
    upload = new EventTarget()
    status = 0
    responseText = ''
    name = ''
    folderId: FormDataEntryValue | null = null
    onload = () => {}
    open() {}
    send(form: FormData) {
      const file = form.get('file')
      this.name = file instanceof File ? file.name : ''
      this.folderId = form.get('folderId')
      arriving.push(this)
    }
  }
  vi.stubGlobal('XMLHttpRequest', FakeUpload)

  const { client } = cacheWith([[{}, []]])
  const { result } = renderHook(() => ({ ...useUploadAttachments(), create: useCreateFolder() }), {
    wrapper: providersOf(client),
  })
  const receive = () => {
    for (const request of arriving.splice(0)) {
      request.status = request.name === 'broken' ? 413 : 200
      // The service doesn't know a folder that is still being created.
      const folderId = request.folderId === 'folder' ? 'folder' : null
      request.responseText = JSON.stringify({ id: request.name, folderId })
      request.onload()
    }
  }
  return { calls, client, result, arriving, receive }
}

const asksBeforeClosing = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))

test('three photos travel at a time, into their folder, and those that fail are named', async () => {
  const toast = vi.spyOn(ToastPlugin.prototype, 'error').mockReturnValue()
  const { calls, client, result, arriving, receive } = startUploads()
  const stored = result.current.upload(photos('a', 'broken', 'c', 'd'), 'folder')
  await waitFor(() => expect(arriving.map(({ name }) => name)).toEqual(['a', 'broken', 'c']))
  expect(result.current.isUploading).toBe(true)
  expect(asksBeforeClosing()).toBe(true)

  receive()
  await waitFor(() => expect(arriving).toHaveLength(1))
  expect(client.getQueryState(listKey({}))?.isInvalidated).toBe(false)
  receive()
  expect(await stored).toBe(3)
  expect(calls).toEqual([])
  expect(client.getQueryState(listKey({}))?.isInvalidated).toBe(true)
  expect(toast).toHaveBeenCalledExactlyOnceWith('broken: file-too-large-for-server')
  await waitFor(() => expect(result.current.isUploading).toBe(false))
  expect(asksBeforeClosing()).toBe(false)
  expect(await result.current.upload([null, undefined])).toBe(0)
})

test('a folder that is still being created gets its files afterwards', async () => {
  const created = Promise.withResolvers()
  const { calls, result, arriving, receive } = startUploads({
    'resourceFolder.create': () => created.promise,
  })
  const optimisticId = newOptimisticId()
  result.current.create.mutate({ name: 'trip', parentPath: '', optimisticId })
  const stored = result.current.upload(photos('a', 'b'), optimisticId)
  await waitFor(() => expect(arriving).toHaveLength(2))
  receive()
  created.resolve(folder('trip'))
  expect(await stored).toBe(2)
  expect(calls[1]).toEqual(['attachment.move', { ids: ['a', 'b'], folderId: 'trip' }])
})
