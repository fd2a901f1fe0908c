import { expect, test } from 'vitest'
import { changeMessageDraft } from './messageDrafts.ts'
import { noteDrafts } from './noteDrafts.ts'

test('a question that is in the composer again stands once among the unsent words', () => {
  const questions = ['Where is Oslo?', 'Who is Ann?'].map((content) => ({ id: content, content, sentAt: 0 }))
  changeMessageDraft('assistant', { content: 'Where is Oslo?\nand Bergen?', questions })
  expect([...noteDrafts.newTexts()]).toEqual(['Who is Ann?', 'Where is Oslo?\nand Bergen?'])
})
