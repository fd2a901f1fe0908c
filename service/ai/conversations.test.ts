import { expect, test, vi } from 'vitest'
import { startCallers } from '../testCallers.ts'
import { insertConversation } from './conversations.ts'

const { as, database } = startCallers()

test('as many conversations as people have can be sorted', async () => {
  const ids: string[] = []
  for (let count = 0; count < 1200; count++) ids.push(await insertConversation(database, 'ann', 'Ferries'))
  const mine = await insertConversation(database, 'eve', 'Mine')
  await as('ann').conversation.reorder({ ids: [mine, ...ids] })
  expect((await as('ann').conversation.list()).map(({ id }) => id)).toEqual(ids)
})

test('a conversation that was begun since the list was loaded stays above those that are sorted', async () => {
  const begin = () => insertConversation(database, 'bea', 'Ferries')
  const ids = [await begin(), await begin()]
  vi.setSystemTime(Date.now() + 1000)
  const begun = await begin()
  await as('bea').conversation.reorder({ ids })
  expect((await as('bea').conversation.list()).map(({ id }) => id)).toEqual([begun, ...ids])
})

test('a group whose answer was lost is there once, with its last name', async () => {
  const group = { id: crypto.randomUUID(), name: 'Travel' }
  await as('ann').conversation.createGroup(group)
  expect(await as('ann').conversation.createGroup({ ...group, name: 'Travels' })).toEqual({
    ...group,
    name: 'Travels',
  })
  await expect(as('eve').conversation.createGroup(group)).rejects.toMatchObject({ code: 'NOT_FOUND' })
  expect(await as('ann').conversation.groups()).toEqual([{ ...group, name: 'Travels' }])
})
