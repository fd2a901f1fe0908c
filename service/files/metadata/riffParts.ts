import type { FileParts } from './fileParts.ts'

/** WebP pictures and WAV recordings consist of these: a type of four letters, the length, and the content. */
export async function* riffParts({ size, read }: FileParts) {
  for (let at = 12; at + 8 <= size; ) {
    const head = await read(at, 8)
    const from = at + 8
    const to = from + head.readUInt32LE(4)
    yield { type: head.toString('latin1', 0, 4), from, to }
    // Each part begins at an even place.
    at = to + (to % 2)
  }
}
