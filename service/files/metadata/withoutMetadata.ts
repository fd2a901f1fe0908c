import { pipeline, Transform } from 'node:stream'
import type { StoredContent } from '../storage/StoragePlace.ts'
import { boxMetadata } from './boxMetadata.ts'
import { type FileParts, type Patch, partsOf } from './fileParts.ts'
import { oggMetadata } from './oggMetadata.ts'
import { jpegMetadata, pngMetadata, webpMetadata } from './pictureMetadata.ts'
import { flacMetadata, mp3Metadata, wavMetadata } from './soundMetadata.ts'
import { previewMetadata, tiffMetadata } from './tiffMetadata.ts'

type FindMetadata = (file: FileParts) => AsyncGenerator<Patch>

/** In these raw photos, only a JPEG has what the camera wrote. Its place stands at the beginning. */
async function* leadingPreviewMetadata(file: FileParts): AsyncGenerator<Patch> {
  yield* previewMetadata(file, (await file.read(84, 4)).readUInt32BE(0))
}

/** By how the content begins: its name and type are what somebody calls it. */
const formats: [beginning: RegExp, find: FindMetadata][] = [
  [/^\xff\xd8/, jpegMetadata],
  [/^\x89PNG/, pngMetadata],
  [/^RIFF.{4}WEBP/s, webpMetadata],
  [/^RIFF.{4}WAVE/s, wavMetadata],
  [/^fLaC[\0\x80]/, flacMetadata],
  [/^OggS/, oggMetadata],
  [/^(?:ID3[^\s!-~]|\xff[\xe0-\xff])/, mp3Metadata],
  // Raw photos of some makers say "U" or "RO" in place of the "*".
  [/^(?:II(?:\*\0|U\0|R[OS])|MM(?:\0\*|OR))/, tiffMetadata],
  [/^FUJIFILMCCD/, leadingPreviewMetadata],
  [/^.{4}(?:ftyp|moov|mdat|free|wide|skip|JXL )/s, boxMetadata],
]

/** Photos and films have some ten, a scanned book a few for each page. */
const mostPatches = 5000

async function findPatches(content: StoredContent): Promise<Patch[]> {
  const file = partsOf(content)
  const beginning = (await file.read(0, 16)).toString('latin1')
  const find = formats.find(([format]) => format.test(beginning))?.[1]
  const patches: Patch[] = []
  if (!find) return patches
  try {
    for await (const patch of find(file)) {
      if (patch.to > patch.from) patches.push(patch)
      if (patches.length === mostPatches) break
    }
  } catch (error) {
    // A damaged file leads out of itself. What was found before still counts.
    if (!(error instanceof RangeError)) throw error
  }
  return patches
}

/** By stored name, the oldest first. Players ask for a film in many parts, several at once. */
const found = new Map<string, Promise<Patch[]>>()
const mostFound = 200

function patchesOf(storedAs: string, content: StoredContent): Promise<Patch[]> {
  const known = found.get(storedAs)
  if (known) return known
  const [oldest = ''] = found.size < mostFound ? [] : found.keys()
  found.delete(oldest)
  const patches = findPatches(content)
  found.set(storedAs, patches)
  // The storage may answer again next time.
  patches.catch(() => found.delete(storedAs))
  return patches
}

/**
 * The same photo, film or recording, as long as before, without the place, the device and the names that cameras and
 * programs write into it.
 */
export async function withoutMetadata(storedAs: string, content: StoredContent): Promise<StoredContent> {
  const patches = await patchesOf(storedAs, content)
  if (patches.length === 0) return content
  return {
    size: content.size,
    // Unlike a generator, a pipeline also closes the file if the reader leaves before the first byte.
    open: async (range) =>
      pipeline(await content.open(range), applyPatches(patches, range.start), () => undefined),
  }
}

function applyPatches(patches: Patch[], start: number): Transform {
  let place = start
  return new Transform({
    transform(chunk, _, done) {
      const shown = Buffer.from(chunk)
      const end = place + shown.length
      for (const { from, to, bytes } of patches) {
        if (to <= place || from >= end) continue
        const first = Math.max(from, place)
        shown.fill(0, first - place, Math.min(to, end) - place)
        bytes?.subarray(first - from, to - from).copy(shown, first - place)
      }
      place = end
      done(null, shown)
    },
  })
}
