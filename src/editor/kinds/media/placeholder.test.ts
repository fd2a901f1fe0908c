import { expect, test, vi } from 'vitest'
import { toEditorFiles } from '../../../attachments/toEditorFiles.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { insertMedia } from '../../writing/media/insertMedia.ts'
import { setUploader } from '../../writing/media/mediaUploads.ts'

/** Inserts a picture between two lines. Returns a function that ends its upload. */
function insertPicture() {
  const editor = openNote('a‸\n\nb')
  const stored = Promise.withResolvers<void>()
  setUploader(editor, {
    keepUnfinished() {},
    uploadIntoText: async (source, { onStored }) => {
      await stored.promise
      const { name, type, size } = source
      for (const file of toEditorFiles([{ id: 1, path: '/api/file/x.png', name, type, size }])) onStored(file)
    },
  })
  insertMedia(editor, [new File(['x'], 'x.png', { type: 'image/png' })], [1])
  const finish = async () => {
    stored.resolve()
    await vi.waitFor(() =>
      expect(JSON.stringify([editor.children, editor.history])).not.toContain('"placeholder"'),
    )
  }
  return { editor, finish }
}

const withPicture = 'a\n\n<img src="/api/file/x.png" width="72%" />\n\nb'

test('one undo removes an uploaded picture, and redo brings back the picture', async () => {
  const { editor, finish } = insertPicture()
  expect(storedNote(editor)).toBe('a\n\nb')
  // What is typed later is a step of its own.
  await Promise.resolve()
  editor.tf.insertText('!')
  await finish()
  expect(storedNote(editor)).toBe(withPicture.replace('a', 'a!'))
  editor.undo()
  expect(storedNote(editor)).toBe(withPicture)
  editor.undo()
  expect(storedNote(editor)).toBe('a\n\nb')
  editor.redo()
  expect(storedNote(editor)).toBe(withPicture)
})

test('a picture whose place was undone during the upload comes back with redo only', async () => {
  const { editor, finish } = insertPicture()
  editor.undo()
  await finish()
  expect(storedNote(editor)).toBe('a\n\nb')
  editor.redo()
  expect(storedNote(editor)).toBe(withPicture)
})
