import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'

/** Position in the paginated notes of a site, newest first. */
export interface NoteSource {
  origin: string
  /** The last loaded page. */
  page: number
  /** Loaded notes that have not been returned yet. */
  waiting: readonly LegacyNote[]
  isAtEnd?: boolean
  /** The error of the last request. */
  failure?: unknown
}

export const newSource = (origin: string): NoteSource => ({ origin, page: 0, waiting: [] })

type ReadPage = (origin: string, page: number) => Promise<LegacyNote[]>

const timeOf = ({ publishedAt, createdAt }: LegacyNote) => new Date(publishedAt ?? createdAt).getTime() || 0

/** Merges the notes of several sites by date. Skips sites that fail, and names them; if all do, throws the first error. */
export async function takeNewest(sources: readonly NoteSource[], count: number, readPage: ReadPage) {
  async function refill(source: NoteSource): Promise<NoteSource> {
    if (source.waiting.length > 0 || source.isAtEnd || source.failure) return source
    const page = source.page + 1
    try {
      const waiting = await readPage(source.origin, page)
      return { ...source, page, waiting, isAtEnd: waiting.length === 0 }
    } catch (failure) {
      return { ...source, failure: failure ?? 'unknown' }
    }
  }

  const notes: LegacyNote[] = []
  let rest = sources
  while (notes.length < count) {
    rest = await Promise.all(rest.map(refill))
    const [next] = rest
      .flatMap(({ waiting: [note], origin }) => (note ? [{ note, origin }] : []))
      .sort((a, b) => timeOf(b.note) - timeOf(a.note))
    if (!next) break
    notes.push(next.note)
    rest = rest.map((source) =>
      source.origin === next.origin ? { ...source, waiting: source.waiting.slice(1) } : source,
    )
  }
  const [first] = rest
  if (notes.length === 0 && first && rest.every(({ failure }) => failure)) throw first.failure
  return {
    notes,
    rest: rest.some(({ isAtEnd, failure }) => !isAtEnd && !failure) ? rest : undefined,
    failed: rest.filter(({ failure }) => failure).map(({ origin }) => origin),
  }
}
