import { sql } from 'kysely'
import type { TrackMetadata } from '../../src/contracts/music/trackMetadata.ts'
import { askWorker } from '../askWorker.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { findCover } from './findCover.ts'

export interface SongFile {
  id: string
  storedAs: string
  mime: string
  size: number
  metadataJson: string
}

/** Bytes. A picture in the tags of a larger file could fill the memory. */
const largestSong = 200_000_000

/** Milliseconds for the tags of one song. */
const patience = 5000

/** What is kept with the file. */
interface Song extends Pick<TrackMetadata, 'trackName' | 'artists'> {
  /** The provider has answered, with a cover or without. */
  isCoverSought?: boolean
}

/** What its worker finds in a file. */
export interface SongTags extends Song {
  cover?: Uint8Array
}

interface TaggedSong extends Pick<TrackMetadata, 'trackName' | 'artists'> {
  hasCover: boolean
}

interface Storage {
  database: Database
  files: FileStore
}

/** Title, artists and cover of a song. The file is read once, and the music provider is asked until it has answered. */
export async function readSong(storage: Storage, file: SongFile): Promise<TaggedSong> {
  if (!file.mime.startsWith('audio/')) return { hasCover: false }
  const { song: known }: { song?: Song } = JSON.parse(file.metadataJson)
  const song = { ...(known ?? (await readInTurn(storage.files, file))) }
  const { trackName } = song
  const hasCover = async () => (await storage.files.coverOf(file.storedAs)) !== undefined
  if (trackName && song.artists && !isOwnRecording(song) && !song.isCoverSought && !(await hasCover())) {
    const cover = await findCover(storage.database, trackName, song.artists)
    song.isCoverSought = cover !== undefined
    if (cover instanceof Uint8Array) await storage.files.saveCover(file.storedAs, cover)
  }
  if (!known || song.isCoverSought !== known.isCoverSought) await saveSong(storage.database, file.id, song)
  return { trackName, artists: song.artists, hasCover: await hasCover() }
}

/** What people record themselves names no artist, and its title is nobody else's business: often it is the place. */
export const isOwnRecording = ({ artists }: Pick<Song, 'artists'>) => !artists?.length

/** Whether a recording may be given to others as it is. */
export async function isSong(files: FileStore, file: SongFile): Promise<boolean> {
  if (!file.mime.startsWith('audio/')) return false
  const { song }: { song?: Song } = JSON.parse(file.metadataJson)
  return !isOwnRecording(song ?? (await readInTurn(files, file)))
}

const reading = new Map<string, Promise<Song>>()
let last: Promise<unknown> = Promise.resolve()

/** Reads one file at a time, and each once though many ask: together they would fill the memory. */
function readInTurn(files: FileStore, file: SongFile): Promise<Song> {
  const running = reading.get(file.storedAs)
  if (running) return running
  const song = last.then(() => readTags(files, file)).finally(() => reading.delete(file.storedAs))
  reading.set(file.storedAs, song)
  last = song.catch(() => undefined)
  return song
}

/** A file that is broken or too large has no title, and is not read again. */
async function readTags(files: FileStore, { storedAs, size }: SongFile): Promise<Song> {
  if (size > largestSong) return { artists: [] }
  const worker = new URL('./tagWorker.ts', import.meta.url)
  const tags = await files
    .withPath(storedAs, (path) => askWorker<SongTags>(worker, path, patience))
    .catch(() => undefined)
  if (tags?.cover) await files.saveCover(storedAs, tags.cover)
  return { trackName: tags?.trackName, artists: tags?.artists ?? [] }
}

const saveSong = (database: Database, id: string, song: Song) =>
  database
    .updateTable('file')
    .set({ metadataJson: sql`json_set(metadataJson, '$.song', json(${JSON.stringify(song)}))` })
    .where('id', '=', id)
    .execute()
