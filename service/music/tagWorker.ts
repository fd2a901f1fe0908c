// Reads the tags of a song in a worker: millions of them fit into a small file.
import { parentPort, workerData } from 'node:worker_threads'
import { parseFile } from 'music-metadata'
import type { SongTags } from './readSong.ts'

const longestName = 240

/** Texts that are empty, far too long or markup say less than the name of the file. */
const readName = (text: unknown): string | undefined => {
  const name = typeof text === 'string' ? text.replaceAll('\0', '').trim() : ''
  return name && name.length <= longestName && !/<[a-z!/]/i.test(name) ? name : undefined
}

const { title, artists = [], artist, picture = [] } = (await parseFile(workerData)).common
const names = artists.length > 0 ? artists : [artist]
parentPort?.postMessage({
  trackName: readName(title),
  artists: names.flatMap((name) => readName(name) ?? []).slice(0, 10),
  cover: picture.find(({ format }) => /^image\/(jpe?g|png|webp)$/i.test(format))?.data,
} satisfies SongTags)
