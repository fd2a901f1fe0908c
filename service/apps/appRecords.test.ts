import { expect, test } from 'vitest'
import { testPackage } from '../../samples/testApp.ts'
import { startCallers } from '../testCallers.ts'
import { installApp, setAppEnabled } from './installations.ts'
import { publishRelease } from './releases/publishRelease.ts'

const { as, database } = startCallers()

const text = { type: 'string', maxLength: 100 }
const schema = {
  type: 'object',
  additionalProperties: false,
  properties: { name: text, place: text, seller: text },
}
const type = { schemaVersion: 1, schema, search: { lexical: ['name', 'place'] } }
const { releaseId } = await publishRelease(
  database,
  testPackage({
    permissions: { required: [], optional: ['search:index:lexical'] },
    network: { domains: [] },
    dataTypes: [
      { ...type, typeKey: 'bean' },
      { ...type, typeKey: 'price', sensitivity: 'sensitive' },
    ],
  }),
)

async function startApp(owner: string, records: { typeKey?: string; name: string; trashedAt?: number }[]) {
  const targetConsents = [
    { target: 'web' as const, optionalCapabilities: ['search:index:lexical' as const], networkDomains: [] },
  ]
  const { installationId } = await installApp(database, owner, { releaseId, targetConsents })
  for (const [index, { typeKey = 'bean', name, trashedAt = null }] of records.entries()) {
    await database
      .insertInto('appEntity')
      .values({
        id: `${owner}-${name}`,
        installationId,
        typeKey,
        version: 3,
        trashedAt,
        createdAt: index,
        updatedAt: index,
        size: 1,
        dataJson: JSON.stringify({ name, place: 'Garden', seller: 'Bob' }),
      })
      .execute()
  }
  const { search, appInstallation } = as(owner)
  return { installationId, search, appInstallation }
}

const titles = ({ items }: { items: { title: string }[] }) => items.map(({ title }) => title)

test('the search finds what Apps may show, page by page, while they are switched on', async () => {
  const ann = await startApp('ann', [
    { name: 'Älpler' },
    { name: 'Runner' },
    { name: 'Broad' },
    { name: 'Gone', trashedAt: 1 },
    { name: 'Price', typeKey: 'price' },
  ])
  const bob = await startApp('bob', [{ name: 'Pea' }])
  const find = (query: string, more = {}) => ann.search.unified({ query, sources: ['APP_ENTITY'], ...more })

  const first = await find('garden', { limit: 2 })
  expect(titles(first)).toEqual(['Broad', 'Runner'])
  expect(first.items[0]).toMatchObject({ sourceId: 'ann-Broad', content: { text: 'Garden' } })
  const second = await find('garden', { limit: 2, cursor: first.nextCursor })
  expect(titles(second)).toEqual(['Älpler'])
  expect(second.nextCursor).toBeUndefined()
  expect(titles(await find('GARDEN älp'))).toEqual(['Älpler'])
  expect(titles(await find('bob'))).toEqual([])
  expect(titles(await find(' '))).toEqual([])
  expect(titles(await bob.search.unified({ query: 'garden' }))).toEqual(['Pea'])

  await setAppEnabled(database, 'ann', ann.installationId, false)
  expect(titles(await find('garden'))).toEqual([])
  const consent = { target: 'web' as const, optionalCapabilities: [], networkDomains: [] }
  await installApp(database, 'bob', { releaseId, targetConsents: [consent] })
  expect(titles(await bob.search.unified({ query: 'garden' }))).toEqual([])
})

test('a token for notes finds no records of Apps', async () => {
  await startApp('eve', [{ name: 'Secret' }])
  await as('eve').note.create({ content: 'In the garden' })
  const { search } = as('eve', ['note:read'])
  const found = [await search.unified({ query: 'garden' })]
  found.push(await search.unified({ query: 'garden', sources: ['APP_ENTITY'] }))
  expect(found.map(({ items }) => items.map(({ source }) => source))).toEqual([['NOTE'], []])
})

test('notes and records are found together, page by page', async () => {
  const { search } = await startApp('dan', [{ name: 'Old' }, { name: 'Older' }])
  const { note } = as('dan')
  for (const title of ['First', 'Second'])
    await note.create({ type: 'NOTE', title, content: 'In the garden' })
  const found = []
  let cursor: string | undefined
  do {
    const page = await search.unified({ query: 'garden', limit: 1, cursor })
    found.push(...page.items.map(({ source, title }) => [source, title]))
    cursor = page.nextCursor
  } while (cursor)
  expect(found).toEqual([
    ['NOTE', 'Second'],
    ['NOTE', 'First'],
    ['APP_ENTITY', 'Older'],
    ['APP_ENTITY', 'Old'],
  ])
  expect(titles(await search.unified({ query: 'garden', sources: ['NOTE'] }))).toEqual(['Second', 'First'])

  // The records are older than the second note, which is too long for the first page.
  await database
    .updateTable('note')
    .set({ content: 'x'.repeat(15_000_000) })
    .where('ownerId', '=', 'dan')
    .execute()
  const long = await search.unified({ query: 'garden' })
  const rest = await search.unified({ query: 'garden', cursor: long.nextCursor })
  expect([titles(long), titles(rest)]).toEqual([['Second'], ['First', 'Older', 'Old']])
})

test('a record comes back from the bin as the user has seen it there', async () => {
  const cid = await startApp('cid', [
    { name: 'First', trashedAt: 1 },
    { name: 'Last', trashedAt: 3 },
    { name: 'Secret', trashedAt: 2, typeKey: 'price' },
    { name: 'Kept' },
  ])
  const { trash, restoreEntity } = cid.appInstallation
  const list = await trash({})
  expect(titles(list)).toEqual(['Last', '', 'First'])
  expect(list.items).toMatchObject([{ text: 'Garden', restorable: true, version: 3 }, { text: '' }, {}])

  const last = { installationId: cid.installationId, entityId: 'cid-Last', baseVersion: 3 }
  await expect(restoreEntity({ ...last, baseVersion: 2 })).rejects.toThrow('has changed')
  await expect(as('ann').appInstallation.restoreEntity(last)).rejects.toThrow('not installed')
  await restoreEntity(last)
  expect(titles(await trash({}))).toEqual(['', 'First'])

  await setAppEnabled(database, 'cid', cid.installationId, false)
  expect((await trash({})).items).toMatchObject([{ restorable: false }, { restorable: false }])
  await expect(restoreEntity({ ...last, entityId: 'cid-First' })).rejects.toThrow('switched off')
})
