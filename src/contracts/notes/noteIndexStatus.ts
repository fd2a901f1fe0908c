/** How far the service has indexed a user's notes for searches by meaning. */
export interface NoteIndexStatus {
  /** Whether notes can be found by meaning now. */
  enabled: boolean
  /** Notes to index, and those that are. */
  total: number
  indexed: number
  /** The index has no room for older notes. */
  atLimit: boolean
  /** Pieces of text in the index, and the most that it holds. */
  usedChunks: number
  chunkLimit: number
}
