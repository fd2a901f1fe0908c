import type { Generated } from 'kysely'
import type { Flag } from '../../database/columns.ts'

/** A note whose text is in the index. */
interface EmbeddedNoteTable {
  noteId: string
  /** The note's version when it was indexed, or -1 to index all of it anew. */
  version: number
  model: string
  /** How many pieces its text has. */
  pieces: number
  /** Hash of the first lines, by which other calls ask for notes like this one. */
  beginningHash: string
}

interface EmbeddedPieceTable {
  id: Generated<number>
  noteId: string
  textHash: string
  /** Signed bytes. */
  vector: Uint8Array
}

/** The last failure of a user's model for embeddings. */
interface EmbeddingFailureTable {
  ownerId: string
  server: string
  times: number
  retryAt: number
  isRefusal: Flag
}

export interface MeaningTables {
  embeddedNote: EmbeddedNoteTable
  embeddedPiece: EmbeddedPieceTable
  embeddingFailure: EmbeddingFailureTable
}
