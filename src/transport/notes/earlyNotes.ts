import type { NoteListPage } from '../../contracts/note.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { safeParse } from '../../platform/safeParse.ts'
import type { ApiClient } from '../api.tsx'
import type { NoteListQuery } from './noteListQuery.ts'

interface ShownList {
  userId: string
  /** The page that showed it. */
  address: string
  /** As JSON. */
  query: string
}

const key = 'quenzo:last-list'
/** Milliseconds after which the notes may be others. */
const longestUse = 10_000

const addressNow = () => window.location.pathname + window.location.search
const isShownList = (value: unknown): value is ShownList =>
  typeof value === 'object' && value !== null && 'address' in value && 'query' in value

let early: { list: ShownList; askedAt: number; answer: Promise<NoteListPage> } | undefined

/** The next visit to this page will begin with this list. */
export function rememberList(userId: string, query: string) {
  deviceStorage.set(key, JSON.stringify({ userId, address: addressNow(), query } satisfies ShownList))
}

/** Nobody is left to ask for: the service would only refuse. */
export const forgetList = () => deviceStorage.remove(key)

/** Asks for the notes that this page showed last, before the application's code and the user's name are here. */
export function askEarly(client: ApiClient) {
  const list = safeParse(deviceStorage.get(key) ?? 'null')
  if (!isShownList(list) || list.address !== addressNow()) return
  early = { list, askedAt: Date.now(), answer: client.note.list.query(JSON.parse(list.query)) }
  // Whoever takes the answer asks again if there is none.
  early.answer.catch(() => {})
}

/** What the service has answered to that, once, and only for the user who saw the list. Nothing when it failed. */
export async function takeEarlyNotes(
  userId: string,
  query: NoteListQuery,
): Promise<NoteListPage | undefined> {
  const asked = early
  early = undefined
  if (!asked || asked.list.userId !== userId || Date.now() - asked.askedAt > longestUse) return undefined
  if (asked.list.query !== JSON.stringify(query)) return undefined
  return asked.answer.catch(() => undefined)
}
