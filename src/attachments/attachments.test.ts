import { expect, test, vi } from 'vitest'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { ToastPlugin } from '../stores/toasts/Toast.ts'
import { deleteAttachment } from './actions/deleteAttachment.ts'
import { reorderAmong, sortLike } from './fileOrder.ts'
import { hasMostWords } from './hasMostWords.ts'
import { toEditorFiles } from './toEditorFiles.ts'
import { toDraftAttachment } from './uploads/uploadedFile.ts'

const stored = { name: 'a.png', path: '/api/file/a.png', type: 'image/png', size: 1 }

test.each([
  [{ id: 'x', attachmentId: 7 }, '7'],
  [{ id: 'x' }, 'x'],
  [{ id: 'undefined' }, undefined],
  [{ attachmentId: 'null' }, undefined],
  [{}, undefined],
])('%j has the ID %s', (ids, id) => {
  expect(toEditorFiles([{ ...stored, ...ids }])[0]?.attachmentId).toBe(id)
})

test('a draft keeps the duration of a recording, which browsers can’t tell', () => {
  const recording = { isUserVoiceRecording: true, audioDuration: '00:04', audioDurationSeconds: 4 }
  const [file] = toEditorFiles([{ ...stored, metadata: recording }])
  const drafts = JSON.parse(JSON.stringify(file ? [toDraftAttachment(file)] : []))
  expect(toEditorFiles(drafts)).toMatchObject([recording])
})

test('detects files and transcripts that the text already contains', () => {
  const metadata = { transcription: { status: 'completed', text: 'buy milk' } }
  const shown = (text: string) => {
    const [file] = toEditorFiles([{ ...stored, metadata }], text)
    return [file?.isEmbedded, file?.transcriptInContent]
  }
  expect(shown('![a](/api/file/a.png)')).toEqual([true, false])
  expect(shown('I must buy milk')).toEqual([false, true])
})

test.each([
  ['a corrected word', 'Buy milk and bred', 'Buy milk and bread', true],
  ['a corrected word among three', 'Buy mulk today', 'Buy milk today', true],
  [
    'lines as paragraphs, and escaped signs',
    'Milk for $5.\nBread',
    'Today:\n\nMilk for \\$5.\n\nBread',
    true,
  ],
  ['words without blanks', '今天买牛奶和面保', '今天买牛奶和面包', true],
  ['the same words elsewhere', 'Buy milk and bread', 'Milk, they say, and then bread. What to buy?', false],
  ['another text', 'Buy milk', 'Call mother', false],
])('a transcript is told from the text around it: %s', (_, transcript, text, expected) => {
  expect(hasMostWords(text, transcript)).toBe(expected)
})

test('reordering some files leaves the others in place', () => {
  const files = ['one.png', 'list.pdf', 'two.png', 'three.png']
  expect(reorderAmong(files, ['two.png', 'one.png', 'three.png'])).toEqual([
    'two.png',
    'list.pdf',
    'one.png',
    'three.png',
  ])
})

test('files with equal names stay together', () => {
  const records = [
    { id: 1, name: 'a' },
    { id: 2, name: 'b' },
    { id: 3, name: 'a' },
  ]
  const sorted = sortLike(records, [{ name: 'b' }, { name: 'a' }, { name: 'a' }])
  expect(sorted.map(({ id }) => id)).toEqual([2, 1, 3])
})

test('deleting a file removes it from the drafts, unless the request fails', async () => {
  const { createAttachmentsStorage: drafts } = RootStore.Get(QuenzoStore)
  const draft = { name: 'a.png', path: stored.path, type: 'image/png', size: 1 }
  drafts.save([draft, { ...draft, name: 'again.png' }])
  const [file] = toEditorFiles([stored])
  const onDeleted = vi.fn()
  const answer = vi.fn(async () => Response.json({ message: 'The disk is full' }, { status: 500 }))
  vi.stubGlobal('fetch', answer)
  if (!file) throw new Error('No file')

  await expect(deleteAttachment(file, '', onDeleted)).rejects.toThrow('The disk is full')
  expect([onDeleted.mock.calls.length, drafts.list.length]).toEqual([0, 2])

  answer.mockResolvedValue(Response.json({ isKept: true }))
  const told = vi.spyOn(RootStore.Get(ToastPlugin), 'success')
  await deleteAttachment(file, '', onDeleted)
  expect(told).toHaveBeenCalledWith('removed-from-note-only')
  expect(onDeleted).toHaveBeenCalledExactlyOnceWith(file)
  expect(drafts.list.map(({ name }) => name)).toEqual(['again.png'])

  // The upload failed, so there is nothing to delete.
  answer.mockClear()
  file.uploadPromise.setValue(null)
  await deleteAttachment(file, '', onDeleted)
  expect([onDeleted.mock.calls.length, answer.mock.calls.length]).toEqual([2, 0])
})
