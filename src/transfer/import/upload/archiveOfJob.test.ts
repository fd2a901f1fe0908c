import { expect, test } from 'vitest'
import { forgetArchive, isArchiveOfJob, rememberArchive } from './archiveOfJob.ts'

const archive = (text: string, lastModified: number, name = 'notes.zip') =>
  new File([text], name, { lastModified })

test('an upload goes on with the same file, or with one of its size where the file is not known', () => {
  const job = { id: 'a', archiveSize: '4' }
  const changed = archive('walk', 2)
  rememberArchive(job.id, archive('tide', 1))
  expect(isArchiveOfJob(job, archive('tide', 1))).toBe(true)
  expect(isArchiveOfJob(job, changed)).toBe(false)
  expect(isArchiveOfJob(job, archive('tide', 1, 'old.zip'))).toBe(false)
  forgetArchive(job.id)
  expect(isArchiveOfJob(job, changed)).toBe(true)
  expect(isArchiveOfJob(job, archive('tides', 1))).toBe(false)
})
