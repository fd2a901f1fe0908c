import { expect, test } from 'vitest'
import { publishRelease } from '../../service/apps/releases/publishRelease.ts'
import { startCallers } from '../../service/testCallers.ts'
import { buildSample } from './buildSample.ts'
import { sampleNames } from './sampleNames.ts'

const { database } = startCallers()
test.each(sampleNames)('the service takes %s, and each build is the same', async (name) => {
  const built = await buildSample(name)
  await publishRelease(database, built)
  expect(await buildSample(name)).toEqual(built)
})
