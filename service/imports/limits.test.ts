import { strToU8, zipSync } from 'fflate'
import { expect, test } from 'vitest'
import { importLimits } from '../../src/contracts/transfer/importInputs.ts'
import { startService } from '../testService.ts'
import { call, settled, upload } from './testImports.ts'

const kilobyte = 2 ** -20
const service = await startService({ maxImportGigabytes: kilobyte, maxUnpackedImportGigabytes: kilobyte })

test('an archive that was too large when unpacked is scanned again once the limit is higher', async () => {
  const visitor = await service.visitor().signUp('a@example.com')
  const { id, status } = await upload(visitor, 'GENERIC', zipSync({ 'a.md': strToU8('beans '.repeat(1000)) }))
  expect(status).toBe('BLOCKED_EXPANDED_SIZE')
  await call(visitor, 'import.recheck', { jobId: id })
  expect((await settled(visitor, id)).status).toBe('BLOCKED_EXPANDED_SIZE')

  await service.restart({ maxUnpackedImportGigabytes: 1 })
  await call(visitor, 'import.recheck', { jobId: id })
  expect(await settled(visitor, id)).toMatchObject({ status: 'READY', detectedNoteCount: 1 })
})

test.each([
  ['10', '10', true],
  ['10', '9', false],
  ['99999999999999999999', '99999999999999999998', false],
])(
  'archives of up to %s bytes that may unpack to %s: %s',
  (importMaxArchiveBytes, importMaxExpandedBytes, isPossible) => {
    const limits = {
      importMaxArchiveBytes,
      importMaxExpandedBytes,
      importUndoDays: 365,
      importBlockedRetentionDays: 7,
    }
    expect(importLimits.safeParse(limits).success).toBe(isPossible)
  },
)
