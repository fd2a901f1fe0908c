/*
 * Reads a user's search settings from the config table in one query and gives a default to each
 * that is missing or of another type.
 */
import type { Database } from '../../database/openDatabase.ts'

/** How a user wants to find notes by meaning. */
interface SearchSettings {
  /**
   * True unless false is stored.
   */
  isOn: boolean
  /**
   * A whole number from 1 to 50: a stored 0 becomes 1, and 80 becomes 50.
   */
  mostNotes: number
  /** Likeness from 0 to 1. */
  leastScore: number
  isReranked: boolean
}

const keys = ['noteSemanticSearch', 'retrievalTopK', 'retrievalMinScore', 'rerankEnabled'] as const

export async function readSearchSettings(database: Database, userId: string): Promise<SearchSettings> {
  const rows = await database
    .selectFrom('config')
    .select(['key', 'valueJson'])
    .where('ownerId', '=', userId)
    .where('key', 'in', keys)
    .execute()
  // A missing row is parsed as null, which leads to the defaults below.
  const stored = (name: (typeof keys)[number]): unknown =>
    JSON.parse(rows.find(({ key }) => key === name)?.valueJson ?? 'null')
  const [mostNotes, leastScore] = [stored('retrievalTopK'), stored('retrievalMinScore')]
  return {
    isOn: stored('noteSemanticSearch') !== false,
    mostNotes: typeof mostNotes === 'number' ? Math.min(Math.max(Math.round(mostNotes), 1), 50) : 20,
    leastScore: typeof leastScore === 'number' ? leastScore : 0.3,
    isReranked: stored('rerankEnabled') === true,
  }
}
