import { expect, test } from 'vitest'
import { readSettings } from '../../settings.ts'
import { startCallers } from '../../testCallers.ts'
import { noteTools } from './noteTools.ts'

const { as, database } = startCallers()

test('a model can read a long note to its end', async () => {
  const content = 'We packed all day. '.repeat(3000).trim()
  const { id } = await as('ann').note.create({ content, type: 'NOTE' })
  const read = noteTools(database, 'ann', readSettings({})).find(({ name }) => name === 'read_note')
  let text = ''
  for (let from: number | undefined = 0; from !== undefined; ) {
    const part: { content: string; goesOnFrom?: number } = Object(
      await read?.run({ id, from }, new AbortController().signal),
    )
    text += part.content
    from = part.goesOnFrom
  }
  expect(text).toBe(content)
})

test.each([
  ['ben', 'also without AI search'],
  ['eve', 'also those that AI search has not read yet'],
])('a model can list all notes of %s that hold a word, %s', async (user) => {
  const isSearching = user === 'eve'
  if (isSearching) await as(user).aiKey.setBinding({ feature: 'embedding', modelId: 'demo' })
  const settings = { ...readSettings({}), hasDemoModel: isSearching }
  const days = Array.from({ length: 25 }, (_, index) => `Dentist, visit ${index}`)
  for (const content of days) await as(user).note.create({ content, type: 'NOTE' })
  const search = noteTools(database, user, settings).find(({ name }) => name === 'search_notes')
  const found: string[] = []
  for (let from: string | undefined = ''; from !== undefined; ) {
    const answer: { notes: { content: string }[]; goesOnFrom?: string } = Object(
      await search?.run({ query: 'dentist', from }, new AbortController().signal),
    )
    found.push(...answer.notes.map(({ content }) => content))
    from = answer.goesOnFrom
  }
  expect(found.toSorted()).toEqual(days.toSorted())
})
