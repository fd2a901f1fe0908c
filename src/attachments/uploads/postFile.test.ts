import { expect, test, vi } from 'vitest'
import { postFile } from './postFile.ts'

test('files that wait for others fail with them on a dead connection', async () => {
  vi.useFakeTimers()
  const send = vi.spyOn(XMLHttpRequest.prototype, 'send').mockReturnValue()
  vi.spyOn(XMLHttpRequest.prototype, 'abort').mockImplementation(function (this: XMLHttpRequest) {
    this.dispatchEvent(new ProgressEvent('abort'))
  })
  const uploads = Promise.allSettled(Array.from({ length: 5 }, () => postFile(new File(['photo'], 'a.png'))))
  await vi.advanceTimersByTimeAsync(100_000)
  expect(new Set((await uploads).map(({ status }) => status))).toEqual(new Set(['rejected']))
  expect(send).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})

test('a file whose connection breaks is sent once more, under the same id', async () => {
  const ids: unknown[] = []
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest, body) {
    if (body instanceof FormData) ids.push(body.get('id'))
    this.dispatchEvent(new ProgressEvent('error'))
  })
  await expect(postFile(new File(['photo'], 'a.png'))).rejects.toThrow()
  expect(ids).toEqual([expect.any(String), ids[0]])
})
