import { sql } from 'kysely'
import { parseFile } from 'music-metadata'
import type { TrackMetadata } from '../../src/contracts/music/trackMetadata.ts'
import type { Database } from '../database/openDatabase.ts'
import type { FileStore } from '../files/FileStore.ts'
import { findCover } from './findCover.ts'

interface SongFile {
  id: string
  storedAs: string
  mime: string
  metadataJson: string
}

const longestName = 240

/** Texts that are empty, far too long or markup say less than the name of the file. */
const readName = (text: unknown): string | undefined => {
  const name = typeof text === 'string' ? text.replaceAll('\0', '').trim() : ''
  return name && name.length <= longestName && !/<[a-z!/]/i.test(name) ? name : undefined
}

/** What is kept with the file. */
interface Song extends Pick<TrackMetadata, 'trackName' | 'artists'> {
  /** The provider has answered, with a cover or without. */
  isCoverSought?: boolean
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
  const song = known ?? (await readTags(storage.files, file.storedAs))
  const hasCover = async () => (await storage.files.coverOf(file.storedAs)) !== undefined
  if (song.trackName && !song.isCoverSought && !(await hasCover())) {
    const cover = await findCover(storage.database, song.trackName, song.artists)
    song.isCoverSought = cover !== undefined
    if (cover instanceof Uint8Array) await storage.files.saveCover(file.storedAs, cover)
  }
  if (!known || song.isCoverSought !== known.isCoverSought) await saveSong(storage.database, file.id, song)
  return { trackName: song.trackName, artists: song.artists, hasCover: await hasCover() }
}

/** A broken file has no title, and is not read again. */
async function readTags(files: FileStore, storedAs: string): Promise<Song> {
  const tags = await files.withPath(storedAs, (path) => parseFile(path)).catch(() => undefined)
  const { title, artists = [], artist, picture = [] } = tags?.common ?? {}
  const cover = picture.find(({ format }) => /^image\/(jpe?g|png|webp)$/i.test(format))
  if (cover) await files.saveCover(storedAs, cover.data)
  const names = artists.length > 0 ? artists : [artist]
  return { trackName: readName(title), artists: names.flatMap((name) => readName(name) ?? []).slice(0, 10) }
}

const saveSong = (database: Database, id: string, song: Song) =>
  database
    .updateTable('file')
    .set({ metadataJson: sql`json_set(metadataJson, '$.song', json(${JSON.stringify(song)}))` })
    .where('id', '=', id)
    .execute()
