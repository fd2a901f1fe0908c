import { expect, test, vi } from 'vitest'
import { fakeProcedures } from '../../../transport/testProcedures.ts'
import { uploadImportArchive } from './uploadImportArchive.ts'

test('an upload goes on after a lost connection or a restart of the service, and ends when the service refuses a part', async () => {
  const calls = fakeProcedures({
    'import.createUpload': () => ({ job: { id: 'a' }, partSize: 3, partCount: 2 }),
    'import.uploadedParts': () => [],
    'import.signParts': () => [1, 2].map((partNumber) => ({ partNumber, url: '/part' })),
    'import.completeUpload': () => ({ id: 'a' }),
  })
  const callProcedure = fetch
  const answers: (() => Response)[] = []
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) =>
    init.method === 'PUT' ? answers.shift()?.() : callProcedure(address, init),
  )
  const stored = () => new Response(null, { headers: { etag: 'x' } })
  const lost = () => {
    throw new TypeError('Failed to fetch')
  }
  const upload = () => uploadImportArchive(new File(['notes'], 'notes.zip'), { source: 'GENERIC' })

  const restarting = () => new Response(null, { status: 502 })
  answers.push(stored, lost, lost, restarting, restarting, stored)
  await upload()
  expect(calls.at(-1)).toMatchObject([
    'import.completeUpload',
    { parts: [{ partNumber: 1 }, { partNumber: 2 }] },
  ])
  const refused = () => new Response(null, { status: 409 })
  answers.push(refused, refused)
  await expect(upload()).rejects.toThrow('UPLOAD_PART_FAILED_409')
})
