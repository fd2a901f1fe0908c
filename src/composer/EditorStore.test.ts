import { expect, test, vi } from 'vitest'
import { transcriptions } from '../attachments/players/audio/transcriptions.ts'
import { toEditorFiles } from '../attachments/toEditorFiles.ts'
import { NoteType } from '../contracts/notes/legacyNote.ts'
import { fakeService, jsonAnswer } from '../transport/testService.ts'
import { newNoteDraft } from './drafts/newNoteDraft.ts'
import { EditorStore } from './EditorStore.ts'

/** Opens an editor with a text. */
function openEditor(text = 'Listen') {
  const store = new EditorStore('edit', 'n1')
  const insertParagraphs = vi.fn()
  store.editorAdapter = {
    getSuggested: () => undefined,
    acceptSuggestions() {},
    returnDrawing: () => false,
    getValue: () => text,
    renameTags() {},
    setValue() {},
    insertValue() {},
    insertAnswer() {},
    prependValue() {},
    insertParagraphs,
    insertFiles() {},
    keepPlace: () => () => {},
    takeFailedUploads: () => false,
    settleAi: () => undefined,
    nextInput: () => new Promise(() => {}),
    returnFocus() {},
    focus() {},
  }
  return { store, insertParagraphs }
}

test.each([
  { state: 'was saved', isSaved: true, inserted: [] },
  { state: 'waits as a draft', isSaved: false, inserted: [['Plant the beans']] },
])('a transcript that comes when the note $state and its editor is closed: $inserted', async (note) => {
  const attachmentId = note.state
  const { promise: answer, resolve } = Promise.withResolvers<Response>()
  fakeService({
    '/api/chat/models': async () => jsonAnswer({ features: { transcription: true } }),
    [`/api/ai/transcribe/attachment/${encodeURIComponent(attachmentId)}`]: () => answer,
  })
  const recording = { attachmentId, name: 'a.mp3', path: '/a.mp3', type: 'audio/mpeg', size: 1 }
  const files = () => toEditorFiles([{ ...recording, metadata: { isUserVoiceRecording: true } }])

  const { store } = openEditor()
  store.adoptFiles(files())
  await vi.waitFor(() => expect(transcriptions.get(attachmentId)?.status).toBe('pending'))
  if (note.isSaved) await store.handleSend()
  store.editorAdapter = null
  resolve(jsonAnswer({ status: 'completed', text: 'Plant the beans' }))
  await vi.waitFor(() => expect(transcriptions.get(attachmentId)?.status).toBe('completed'))

  const next = openEditor()
  next.store.files = files()
  await next.store.handleSend()
  expect(next.insertParagraphs.mock.calls).toEqual(note.inserted)
})

test('a note is empty once the only picture is deleted from its text', () => {
  const { store } = openEditor('')
  const picture = { id: 'a', name: 'a.png', path: '/a.png', type: 'image/png', size: 1 }
  store.files = toEditorFiles([picture], '![](/a.png)')
  expect(store.canSend).toBe(false)
})

test('a photo that comes back leaves a letter what it is', () => {
  newNoteDraft.save('')
  newNoteDraft.chooseType(NoteType.NOTE)
  newNoteDraft.save('Dear Karl')
  const { store } = openEditor('Dear Karl')
  store.restoreNote({ content: '', type: NoteType.QUENZO, files: [], references: [] })
  expect(newNoteDraft.type).toBe(NoteType.NOTE)
})

test.each([
  { status: 507, reason: 'is full for now', isKept: true },
  { status: 413, reason: 'takes no file of this size', isKept: false },
])('a picture of the text whose service $reason is kept: $isKept', async ({ status, reason, isKept }) => {
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:a')
  vi.spyOn(XMLHttpRequest.prototype, 'status', 'get').mockReturnValue(status)
  vi.spyOn(XMLHttpRequest.prototype, 'responseText', 'get').mockReturnValue(JSON.stringify({ error: reason }))
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest) {
    this.dispatchEvent(new ProgressEvent('load'))
  })
  const { store } = openEditor()
  const upload = store.uploadIntoText(new File(['photo'], 'a.png'), {
    place: 'a',
    onProgress() {},
    onStored() {},
  })
  await expect(upload).rejects.toThrow(reason)
  expect(store.unfinishedFiles()).toHaveLength(isKept ? 1 : 0)
})
