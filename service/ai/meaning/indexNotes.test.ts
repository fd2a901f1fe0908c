import { expect, test } from 'vitest'
import { startCallers } from '../../testCallers.ts'
import { demoModels } from '../models/demo/demoModels.ts'
import type { NoteIndex } from './findIndex.ts'
import { countIndexed, indexNotes, isFull } from './indexNotes.ts'
import { passageOf } from './passageOf.ts'
import { hashOf, piecesOf } from './piecesOf.ts'

const { database, as } = startCallers()
const [model] = demoModels
if (!model) throw new Error('There is no demo model')

test('a full index holds the notes that were changed last', async () => {
  const ada = as('ada')
  const index: NoteIndex = { database, userId: 'ada', model, modelName: 'demo', limit: 2 }
  const [oldest] = [
    await ada.note.create({ content: 'one' }),
    await ada.note.create({ content: 'two' }),
    await ada.note.create({ content: 'three' }),
  ]
  const indexed = async () => {
    while (await indexNotes(index)) {}
    const rows = await database
      .selectFrom('embeddedNote')
      .innerJoin('note', 'note.id', 'noteId')
      .select('content')
      .orderBy('updatedAt')
      .execute()
    return rows.map(({ content }) => content)
  }
  expect(await indexed()).toEqual(['two', 'three'])
  expect(await isFull(index)).toBe(true)
  await ada.note.update({ id: oldest.id, baseVersion: 1, content: 'four' })
  expect(await indexed()).toEqual(['three', 'four'])
  expect(await countIndexed(index)).toEqual({ total: 3, indexed: 2, pieces: 2 })
})

test('pieces hold whole paragraphs without markup', () => {
  const long = 'word '.repeat(150).trim()
  expect(
    piecesOf({
      title: 'Title',
      content: `---\nkey: value\n---\n# A **heading**\n\n<!-- remark -->\n\n- [ ] a [link](https://example.com)\n\n${long}\n\n${long}`,
    }),
  ).toEqual([`Title\nA heading\n[ ] a link\n${long}`, long])
  expect(piecesOf({ title: null, content: '0123456'.repeat(350) }).map(({ length }) => length)).toEqual([
    1000, 1000, 450,
  ])
})

test('models read the signs and days of a note, which its index lacks', () => {
  const day = '<date value="2026-12-28" />'
  const content = `${day}\n\n-200 € on ${day}, outside **-5 °C**\n${day}\n会议在${day}举行`
  const note = { title: 'x > 3', content }
  const [piece = ''] = piecesOf(note)
  expect(piece).toBe('x 3\n200 € on , outside 5 °C\n会议在举行')
  expect(passageOf({ note, textHash: hashOf(piece) })).toBe(`x > 3\n${content}`)
})
