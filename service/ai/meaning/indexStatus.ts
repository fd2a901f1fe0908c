import type { NoteIndexStatus } from '../../../src/contracts/notes/noteIndexStatus.ts'
import type { Owner } from '../models/findModels.ts'
import { forgetFailure, readFailure } from './failures.ts'
import { findIndex } from './findIndex.ts'
import { countIndexed, indexAnew, isFull } from './indexNotes.ts'

/** How far a user's notes are indexed. Not enabled while the provider refuses the model. */
export async function readIndexStatus(owner: Owner): Promise<NoteIndexStatus> {
  const index = await findIndex(owner)
  if (!index) return { enabled: false, total: 0, indexed: 0, atLimit: false, usedChunks: 0, chunkLimit: 0 }
  const failure = await readFailure(index)
  const { total, indexed, pieces } = await countIndexed(index)
  return {
    enabled: failure?.isRefusal !== 1,
    total,
    indexed,
    atLimit: indexed < total && (await isFull(index)),
    usedChunks: pieces,
    chunkLimit: index.limit,
  }
}

/** Lets all notes be indexed anew. Returns false if no model is set up. */
export async function reindex(owner: Owner): Promise<boolean> {
  const index = await findIndex(owner)
  if (!index) return false
  await indexAnew(index)
  // Somebody who asks for it has mended what was wrong.
  await forgetFailure(index)
  return true
}
