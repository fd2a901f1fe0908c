import { expect, test } from 'vitest'
import { withdrawApp } from '../../service/apps/marketplace/listRelease.ts'
import { publishRelease } from '../../service/apps/releases/publishRelease.ts'
import { startCallers } from '../../service/testCallers.ts'
import { listSamples } from '../../tools/listSamples.ts'
import { buildSample } from './buildSample.ts'
import { sampleNames } from './sampleNames.ts'

const { as, database } = startCallers()

test.each(sampleNames)('the service takes %s, and each build is the same', async (name) => {
  const built = await buildSample(name)
  await publishRelease(database, built)
  expect(await buildSample(name)).toEqual(built)
})

test('the marketplace offers our own Apps, and one that was withdrawn does not come back', async () => {
  await listSamples(database)
  await withdrawApp(database, 'cloud.quenzo.vault')
  // As after an update of Quenzo, which brings a newer one.
  const earlier = database.updateTable('appRelease').set({ version: '0.0.1' })
  await earlier.where('appId', '=', 'cloud.quenzo.vault').execute()
  await listSamples(database)
  const { items } = await as('ann').appMarketplace.list({})
  expect(items).toHaveLength(sampleNames.length - 1)
  expect(items.every(({ publisher }) => publisher.official)).toBe(true)
})
