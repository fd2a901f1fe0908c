import { expect, test, vi } from 'vitest'
import { getAudioDuration } from './getAudioDuration.ts'

/** A silent WAV file. */
function silence(seconds: number): File {
  const rate = 8000
  const header = new DataView(new ArrayBuffer(44))
  const texts: [number, string][] = [
    [0, 'RIFF'],
    [8, 'WAVEfmt '],
    [36, 'data'],
  ]
  for (const [offset, text] of texts) {
    for (const [index, char] of [...text].entries()) header.setUint8(offset + index, char.charCodeAt(0))
  }
  const size = rate * seconds
  header.setUint32(4, 36 + size, true)
  header.setUint32(16, 16, true)
  header.setUint16(20, 1, true)
  header.setUint16(22, 1, true)
  header.setUint32(24, rate, true)
  header.setUint32(28, rate, true)
  header.setUint16(32, 1, true)
  header.setUint16(34, 8, true)
  header.setUint32(40, size, true)
  return new File([header, new Uint8Array(size).fill(128)], 'a.wav', { type: 'audio/wav' })
}

test('measures audio files in whole seconds, and ignores other files', async () => {
  expect(await getAudioDuration(silence(65))).toEqual({ duration: '01:05', durationSeconds: 65 })
  expect(await getAudioDuration(new File(['?'], 'a.mp3', { type: 'audio/mpeg' }))).toBeNull()
  expect(await getAudioDuration(new File(['?'], 'a.txt', { type: 'text/plain' }))).toBeNull()
})

test('an upload does not wait for a phone that reads no audio by itself', async () => {
  vi.stubGlobal('Audio', class {})
  vi.useFakeTimers()
  const duration = getAudioDuration(silence(65))
  await vi.advanceTimersByTimeAsync(3000)
  vi.useRealTimers()
  expect(await duration).toBeNull()
})
