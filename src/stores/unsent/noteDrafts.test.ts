import { expect, test, vi } from 'vitest'
import { changeMessageDraft } from './messageDrafts.ts'
import { markFilesInText, noteDrafts } from './noteDrafts.ts'

test('a question that is in the composer again stands once among the unsent words', () => {
  const questions = ['Where is Oslo?', 'Who is Ann?'].map((content) => ({ id: content, content, sentAt: 0 }))
  changeMessageDraft('assistant', { content: 'Where is Oslo?\nand Bergen?', questions })
  expect([...noteDrafts.newTexts()]).toEqual(['Who is Ann?', 'Where is Oslo?\nand Bergen?'])
})

test('a picture counts as part of the text only once the device has that text', () => {
  const path = '/api/file/a.png'
  const content = `![](${path})`
  const { createContentStorage: text, createAttachmentsStorage: files } = noteDrafts
  files.push({ name: 'a.png', path, type: 'image/png', size: 1 })
  text.save({ content })
  const stored = vi.spyOn(Storage.prototype, 'setItem')
  markFilesInText(content, [path])
  expect(stored.mock.calls.map(([, value]) => value)).toEqual([
    JSON.stringify({ content }),
    expect.stringContaining('"wasInText":true'),
  ])
})
