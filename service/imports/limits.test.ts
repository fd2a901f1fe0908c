import { strToU8, zipSync } from 'fflate'
import { expect, test } from 'vitest'
import { importLimits } from '../../src/contracts/transfer/importInputs.ts'
import type { ImportJob, ImportUploadSession } from '../../src/contracts/transfer/importJob.ts'
import { startService } from '../testService.ts'
import { call, settled, upload } from './testImports.ts'

const kilobyte = 2 ** -20
const service = await startService({ maxImportGigabytes: kilobyte, maxUnpackedImportGigabytes: kilobyte })

test('an archive that was too large is looked at again once the limits are higher', async () => {
  const visitor = await service.visitor().signUp('a@example.com')
  const unpacked = await upload(visitor, 'GENERIC', zipSync({ 'a.md': strToU8('beans '.repeat(1000)) }))
  const { job: packed } = await call<ImportUploadSession>(visitor, 'import.createUpload', {
    clientRequestId: 'the large one',
    source: 'GENERIC',
    fileName: 'notes.zip',
    archiveSize: '5000',
    contentType: 'application/zip',
  })
  expect([unpacked.status, packed.status]).toEqual(['BLOCKED_EXPANDED_SIZE', 'BLOCKED_ARCHIVE_SIZE'])
  const recheck = ({ id }: ImportJob) => call<ImportJob>(visitor, 'import.recheck', { jobId: id })
  await recheck(unpacked)
  expect((await settled(visitor, unpacked.id)).status).toBe('BLOCKED_EXPANDED_SIZE')
  await expect(recheck(packed)).rejects.toThrow('still too large')

  await service.restart({ maxImportGigabytes: 1, maxUnpackedImportGigabytes: 1 })
  await recheck(unpacked)
  expect(await settled(visitor, unpacked.id)).toMatchObject({ status: 'READY', detectedNoteCount: 1 })
  expect((await recheck(packed)).status).toBe('UPLOADING')
})

test.each([
  ['10', '9'],
  ['99999999999999999999', '99999999999999999998'],
])('what archives of up to %s bytes unpack to may not be limited to %s', (more, less) => {
  const limits = { importUndoDays: 365, importBlockedRetentionDays: 7 }
  const sizes = { importMaxArchiveBytes: more, importMaxExpandedBytes: less }
  expect(() => importLimits.parse({ ...limits, ...sizes })).toThrow('must be at least the archive limit')
  sizes.importMaxExpandedBytes = more
  expect(importLimits.parse({ ...limits, ...sizes })).toMatchObject(sizes)
})
