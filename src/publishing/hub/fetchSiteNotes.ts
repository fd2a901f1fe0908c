import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'

interface PublicNotesQuery {
  page: number
  size: number
  searchText: string
}

/** Milliseconds. Without a timeout, one unreachable site would block all others. */
const patience = 10_000

/** Fetches the public notes of another site, without credentials and referrer. */
export async function fetchSiteNotes(
  origin: string,
  query: PublicNotesQuery,
  signal: AbortSignal,
): Promise<LegacyNote[]> {
  const response = await fetch(`${origin}/api/v1/note/public-list`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(query),
    credentials: 'omit',
    referrerPolicy: 'no-referrer',
    signal: AbortSignal.any([signal, AbortSignal.timeout(patience)]),
  })
  if (!response.ok) throw new Error(`${origin}: ${response.status}`)
  const notes: unknown = await response.json()
  if (!Array.isArray(notes)) throw new Error(`${origin}: no list of notes`)
  return notes.filter(isRecord).map((note) => readNote(note, origin))
}

type UnknownRecord = Record<string, unknown>

const isRecord = (value: unknown): value is UnknownRecord => typeof value === 'object' && value !== null

const textOf = (value: unknown): string => (typeof value === 'string' ? value : '')

/** Untrusted data: another site may run any version. Unknown fields are dropped, invalid ones replaced. */
function readNote(note: UnknownRecord, origin: string): LegacyNote {
  const addressOf = (path: unknown) => {
    const address = textOf(path)
    const url = URL.canParse(address, origin) ? new URL(address, origin) : undefined
    return url && /^https?:$/.test(url.protocol) ? url.href : ''
  }
  const attachments = Array.isArray(note.attachments) ? note.attachments.filter(isRecord) : []
  const account = isRecord(note.account) ? note.account : undefined
  return {
    ...toLegacyNote({
      // Ids are only unique within a site.
      id: `${origin}/${note.id}`,
      type: note.type === 1 ? 'NOTE' : 'QUENZ',
      title: textOf(note.title),
      shareEncryptedUrl: textOf(note.shareEncryptedUrl),
      content: withOrigin(textOf(note.content), origin),
      createdAt: textOf(note.createdAt),
      updatedAt: textOf(note.updatedAt),
      publishedAt: textOf(note.publishedAt) || undefined,
      attachments: attachments.map(({ id, name, path, type, size }) => ({
        id: String(id),
        name: textOf(name),
        path: addressOf(path),
        mime: textOf(type),
        size: Number(size) || 0,
      })),
    }),
    account: account
      ? {
          id: '',
          name: textOf(account.nickname) || textOf(account.name),
          image: textOf(account.image) && addressOf(account.image),
        }
      : null,
    accountId: textOf(note.accountId) || null,
    originURL: origin,
    coverSeed: Number.isInteger(note.coverSeed) ? Number(note.coverSeed) : undefined,
  }
}

/** Makes root-relative URLs of pictures and links absolute. */
const withOrigin = (content: string, origin: string) =>
  content.replace(/(\]\(<?|\]:\s*|\b(?:src|href)=["'])(?=\/[^/])/g, (start) => start + origin)
