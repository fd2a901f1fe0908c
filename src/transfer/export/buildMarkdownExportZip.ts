import type { NoteExportPage } from '../../contracts/notes/note.ts'
import type { TagRow } from '../../contracts/tags/tag.ts'
import { sleep } from '../../platform/sleep.ts'
import { assertWanted } from './exportCancelled.ts'
import { type FileSource, type NamedNote, NoteArchive } from './NoteArchive.ts'
import { createStoredFile, type StoredFile } from './storedFiles.ts'

export interface ExportProgress {
  phase: 'exporting' | 'finalizing'
  processed: number
  total: number
  percent: number
}

/** Milliseconds before the loop yields to the main thread. */
const longestTask = 20

interface ExportPageRequest {
  cursor?: string
  snapshotAt?: string
  limit: number
}

interface ExportOptions extends FileSource {
  fetchPage: (request: ExportPageRequest) => Promise<NoteExportPage>
  fetchTags?: () => Promise<TagRow[]>
  onProgress?: (progress: ExportProgress) => void
  pageSize?: number
}

interface ExportedArchive extends StoredFile {
  count: number
  /** Names of files that no longer exist. */
  missing: string[]
}

/** Exports notes as Markdown, with their files, into one archive. */
export async function buildMarkdownExportZip({
  fetchPage,
  fetchTags,
  fetchFile,
  signal,
  onProgress,
  pageSize = 250,
}: ExportOptions): Promise<ExportedArchive> {
  const archive = new NoteArchive(await createStoredFile(), { fetchFile, signal })
  const { discard } = archive
  let processed = 0
  let total = 0
  let rested = performance.now()
  const report = (phase: ExportProgress['phase'], percent: number) =>
    onProgress?.({ phase, processed, total, percent })
  const reportNotes = () =>
    report('exporting', total === 0 ? 0 : Math.min(95, Math.round((processed / total) * 95)))

  const rest = async () => {
    await archive.flush()
    await sleep(0)
    rested = performance.now()
  }

  const write = async (notes: readonly NamedNote[]) => {
    for (const note of notes) {
      assertWanted(signal)
      archive.writeNote(note)
      if (performance.now() - rested > longestTask) await rest()
    }
  }

  try {
    let cursor: string | undefined
    let snapshotAt: string | undefined
    do {
      assertWanted(signal)
      const page = await fetchPage({ cursor, snapshotAt, limit: pageSize })
      snapshotAt ??= page.snapshotAt
      total = page.total ?? total
      reportNotes()
      const files = new Map(page.files?.map((file) => [file.path, file]))
      for (const note of page.items) {
        assertWanted(signal)
        await write(await archive.addNote(note, files))
        processed += 1
        if (processed % 50 === 0 || performance.now() - rested > longestTask) await rest()
      }
      reportNotes()
      cursor = page.nextCursor
    } while (cursor)

    if (processed === 0) {
      await discard()
      return { blob: new Blob([], { type: 'application/zip' }), count: 0, missing: [], discard }
    }
    await write(archive.waitingNotes)
    report('finalizing', 98)
    if (fetchTags) archive.addTags(await fetchTags())
    const blob = await archive.close()
    assertWanted(signal)
    report('finalizing', 100)
    return { blob, count: processed, missing: [...archive.missing.values()], discard }
  } catch (error) {
    await discard()
    throw error
  }
}
