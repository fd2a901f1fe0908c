import { expect, test, vi } from 'vitest'
import { abortWhenStuck } from './uploadTimeout.ts'

const megabyte = 1_000_000

function startUpload(size: number) {
  const request = new XMLHttpRequest()
  const abort = vi.spyOn(request, 'abort')
  abortWhenStuck(request, size)
  return {
    abort,
    progress: () => request.upload.dispatchEvent(new Event('progress')),
    end: () => request.dispatchEvent(new Event('loadend')),
  }
}

test('an upload may wait for others that progress, and for a service that stores a long film', () => {
  vi.useFakeTimers()
  const [film, photo] = [startUpload(500 * megabyte), startUpload(megabyte)]
  for (let minute = 0; minute < 60; minute += 1) {
    vi.advanceTimersByTime(60_000)
    film.progress()
  }
  vi.advanceTimersByTime(500_000)
  expect(film.abort).not.toHaveBeenCalled()
  film.end()
  vi.advanceTimersByTime(80_000)
  expect(photo.abort).not.toHaveBeenCalled()
  vi.advanceTimersByTime(20_000)
  expect(photo.abort).toHaveBeenCalledOnce()
  expect(film.abort).not.toHaveBeenCalled()
  photo.end()
  vi.useRealTimers()
})
