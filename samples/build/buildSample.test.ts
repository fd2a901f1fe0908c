import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { publishRelease } from '../../service/apps/releases/publishRelease.ts'
import { startCallers } from '../../service/testCallers.ts'
import { buildSample } from './buildSample.ts'

const { database } = startCallers()
const samples = join(import.meta.dirname, '..')
const names = readdirSync(samples).filter((name) => existsSync(join(samples, name, 'manifest.json')))

test.each(names)('the service takes %s, and each build is the same', async (name) => {
  const built = await buildSample(name)
  await publishRelease(database, built)
  expect(await buildSample(name)).toEqual(built)
})
