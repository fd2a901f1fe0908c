import { setImmediate } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { startCallers } from '../testCallers.ts'
import { copyNote } from '../testCopies.ts'

const { as, database } = startCallers()
const owner = as('owner')
const neighbour = as('neighbour')

test('while a tag of thousands of notes gets new names, everybody reads and writes, and nothing is lost', async () => {
  await copyNote(database, (await owner.note.create({ content: 'Sow #garden/beds' })).id, 2000)
  const [garden] = await owner.tag.tree()
  const id = String(garden?.id)
  let isOver = false
  const renamed = Promise.all([
    owner.tag.rename({ id, newName: 'park' }),
    // Waits for the first name.
    owner.tag.rename({ id, newName: 'forest' }),
  ]).finally(() => {
    isOver = true
  })

  await setImmediate()
  // Another window of the owner still shows the old tag.
  await owner.note.create({ content: 'Reap #garden/herbs' })

  const theirs: string[] = []
  while (!isOver) {
    // As each request does.
    await setImmediate()
    const { id } = await neighbour.note.create({ content: `Hello ${theirs.length}` })
    expect((await neighbour.note.get({ id })).content).toBe(`Hello ${theirs.length}`)
    theirs.push(id)
  }
  await renamed
  expect(theirs.length).toBeGreaterThan(5)
  expect((await owner.tag.tree()).map(({ path }) => path)).toEqual(['forest', 'forest/beds', 'forest/herbs'])
  const notes = await database.selectFrom('note').select('content').where('ownerId', '=', 'owner').execute()
  expect(Object.groupBy(notes, ({ content }) => content)).toMatchObject({
    'Sow #forest/beds': { length: 2001 },
    'Reap #forest/herbs': { length: 1 },
  })
})
