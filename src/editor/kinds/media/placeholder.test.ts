import { NodeApi } from 'platejs'
import { expect, test, vi } from 'vitest'
import { toEditorFiles } from '../../../attachments/toEditorFiles.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { SuggestionPlugin } from '../../marks/suggestions/SuggestionPlugin.ts'
import { selectBlocks } from '../../surface/blockSelection.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { duplicateSelectedBlocks } from '../../tools/blocks/blockCommands.ts'
import { insertMedia } from '../../writing/media/insertMedia.ts'
import { insertWithPictures } from '../../writing/media/insertWithPictures.ts'
import { setUploader } from '../../writing/media/mediaUploads.ts'
import { parseSuggested, suggestedDocument } from '../../writing/saving/suggestedDocument.ts'

/** Inserts a picture between two lines. Returns a function that ends its upload. */
function insertPicture() {
  const editor = openNote('a‸\n\nb')
  const stored = Promise.withResolvers<void>()
  setUploader(editor, {
    keepUnfinished() {},
    sendAfter() {},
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

test('a copy of its place gets the picture too, and one in a pasted quote comes back with redo', async () => {
  const { editor, finish } = insertPicture()
  selectBlocks(editor, [String(editor.children[1]?.id)])
  duplicateSelectedBlocks(editor)
  insertWithPictures(editor, parseNote('> ![](data:image/png;base64,AAAA)'), (quote) =>
    editor.tf.insertNodes(quote, { at: [0] }),
  )
  await finish()
  const note = storedNote(editor)
  expect(note.match(/x\.png/g)).toHaveLength(3)
  editor.undo()
  editor.redo()
  expect(storedNote(editor)).toBe(note)
})

test('a picture that is pasted with the address of a share becomes a file of the note', async () => {
  const { editor, finish } = insertPicture()
  await finish()
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('x'))
  insertWithPictures(editor, parseNote('![Sea](/api/file/a.png?share=b&ticket=c)'), (blocks) =>
    editor.tf.insertNodes(blocks, { at: [0] }),
  )
  expect(storedNote(editor)).toContain('share=b')
  await vi.waitFor(() => expect(storedNote(editor)).toMatch(/^<img src="\/api\/file\/x.png" alt="Sea"/))
  editor.undo()
  editor.redo()
  expect(storedNote(editor)).not.toContain('share=b')
})

test('a pasted picture with an address of the account is not fetched', () => {
  const { editor } = insertPicture()
  const fetch = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('x'))
  insertWithPictures(editor, parseNote('![](/api/file/../auth/sign-out?share=b)'), (blocks) =>
    editor.tf.insertNodes(blocks, { at: [0] }),
  )
  expect(fetch).not.toHaveBeenCalled()
})

test('a draft with suggestions is kept without the place of an upload', async () => {
  const { editor } = insertPicture()
  await null
  editor.setOption(SuggestionPlugin, 'isSuggesting', true)
  editor.tf.insertText(' more')
  await null
  const blocks = parseSuggested(suggestedDocument(editor)) ?? []
  expect(blocks.map((block) => NodeApi.string(block))).toEqual(['a more', 'b'])
})
