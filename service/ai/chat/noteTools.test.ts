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
