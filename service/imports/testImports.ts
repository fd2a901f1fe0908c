import { setTimeout } from 'node:timers/promises'
import { type Zippable, zipSync } from 'fflate'
import superjson from 'superjson'
import type { Note, NoteExportPage } from '../../src/contracts/notes/note.ts'
import type { ImportJob, ImportUploadSession } from '../../src/contracts/transfer/importJob.ts'
import type { Visitor } from '../testService.ts'

/** Calls a procedure as the client does. */
export async function call<Answer>(visitor: Visitor, path: string, input?: object): Promise<Answer> {
  const isQuery = /\.(?:detail|list|uploadedParts|exportPage|limits)$/.test(path)
  const body = { 0: superjson.serialize(input) }
  const response = isQuery
    ? await visitor.fetch(`/trpc/${path}?batch=1&input=${encodeURIComponent(JSON.stringify(body))}`)
    : await visitor.post(`/trpc/${path}?batch=1`, body)
  const [{ result, error }] = await response.json()
  if (error) throw new Error(superjson.deserialize<{ message: string }>(error).message)
  return superjson.deserialize(result.data)
}

/** The job as soon as the service has done with it for now. */
export async function settled(visitor: Visitor, jobId: string): Promise<ImportJob> {
  const isActive = /UPLOADING|QUEUED|SCANNING|IMPORTING/
  for (;;) {
    const job = await call<ImportJob>(visitor, 'import.detail', { jobId })
    if (!isActive.test(job.status)) return job
    await setTimeout(20)
  }
}

export async function upload(visitor: Visitor, source: string, archive: Uint8Array<ArrayBuffer>) {
  const { job } = await call<ImportUploadSession>(visitor, 'import.createUpload', {
    clientRequestId: crypto.randomUUID(),
    source,
    fileName: 'notes.zip',
    archiveSize: String(archive.length),
    contentType: 'application/zip',
    timeZone: 'Europe/Paris',
  })
  const [part] = await call<{ url: string }[]>(visitor, 'import.signParts', {
    jobId: job.id,
    partNumbers: [1],
  })
  const response = await visitor.fetch(part?.url ?? '', { method: 'PUT', body: archive })
  const etag = response.headers.get('etag') ?? ''
  await call(visitor, 'import.completeUpload', { jobId: job.id, parts: [{ partNumber: 1, etag }] })
  return settled(visitor, job.id)
}

export async function importArchive(
  visitor: Visitor,
  source: string,
  files: Zippable | Uint8Array<ArrayBuffer>,
  choice: object = {},
) {
  const archive = files instanceof Uint8Array ? files : zipSync(files)
  const scanned = await upload(visitor, source, archive)
  if (scanned.status !== 'READY') return scanned
  await call(visitor, 'import.confirm', { jobId: scanned.id, ...choice })
  return settled(visitor, scanned.id)
}

export async function allNotes(visitor: Visitor): Promise<Note[]> {
  return (await call<NoteExportPage>(visitor, 'note.exportPage', {})).items
}
