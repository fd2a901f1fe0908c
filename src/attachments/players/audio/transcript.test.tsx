import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { toEditorFiles } from '../../toEditorFiles.ts'
import { AttachmentTranscript } from './AttachmentTranscript.tsx'

const show = (attachmentId: string, transcription: object, markdown = '') => {
  const stored = { attachmentId, name: 'a.mp3', path: '/a.mp3', type: 'audio/mpeg', size: 1 }
  const [file] = toEditorFiles([{ ...stored, metadata: { transcription } }], markdown)
  return file && render(<AttachmentTranscript file={file} />)
}

afterEach(cleanup)

test.each([
  [{ status: 'completed', text: 'Hello' }, '', 'Hello'],
  [{ status: 'completed', text: 'Hello' }, 'Hello there', ''],
  [{ status: 'unconfigured' }, '', ''],
  [{ status: 'pending' }, '', 'transcription-interruptedretry'],
  [{ status: 'failed' }, '', 'transcription-failedretry'],
])('%j beside "%s" shows "%s"', (transcription, markdown, text) => {
  expect(show('stored', transcription, markdown)?.container.textContent).toBe(text)
})

test('several clicks on retry send one request', async () => {
  const answer = Promise.withResolvers<Response>()
  const request = vi.fn(() => answer.promise)
  vi.stubGlobal('fetch', request)
  const shown = show('a/b', { status: 'failed' })
  const retry = screen.getByRole('button', { name: 'retry' })
  act(() => {
    retry.click()
    retry.click()
  })
  expect(shown?.container.textContent).toContain('transcribing')
  await act(async () => answer.resolve(Response.json({ status: 'completed', text: 'Plant beans' })))
  await screen.findByText('Plant beans')
  expect(request).toHaveBeenCalledOnce()
  expect(request).toHaveBeenCalledWith(expect.stringMatching(/attachment\/a%2Fb$/), expect.anything())
})
