import type { FileParts, Patch } from './fileParts.ts'
import { itemMetadata } from './itemMetadata.ts'

/** Bytes. A photo's list of what is where has some thousands. */
const longestList = 1_000_000

/**
 * For films, and photos in the formats of films: HEIC and AVIF. They consist of boxes: the length, a type of four letters,
 * and the content, which may be boxes again.
 */
export async function* boxMetadata(file: FileParts): AsyncGenerator<Patch> {
  for await (const box of boxesIn(file, { from: 0, to: file.size })) {
    const { type, at, to } = box
    if (type === 'moov') yield* filmMetadata(file, box)
    // Phones keep the seconds around a photo in the second one.
    else if (type === 'uuid' || type === 'mpvd') yield* skipped(box)
    else if (type === 'meta' && to - at <= longestList) yield* itemMetadata(await file.read(at, to - at), at)
  }
}

interface Box {
  type: string
  at: number
  /** Where the content begins. */
  from: number
  to: number
}

async function* boxesIn(
  { read }: FileParts,
  { from: start, to: end }: Pick<Box, 'from' | 'to'>,
): AsyncGenerator<Box> {
  for (let at = start; at + 8 <= end; ) {
    const head = await read(at, 16)
    const short = head.readUInt32BE(0)
    const isLong = short === 1
    const length = isLong ? Number(head.readBigUInt64BE(8)) : short || end - at
    const box = { type: head.toString('latin1', 4, 8), at, from: at + (isLong ? 16 : 8), to: at + length }
    if (box.to < box.from || box.to > end) return
    yield box
    at = box.to
  }
}

/** Of the film, and of each track in it. */
async function* filmMetadata(file: FileParts, film: Box): AsyncGenerator<Patch> {
  for await (const box of boxesIn(file, film)) {
    if (box.type === 'trak' && film.type === 'moov') yield* filmMetadata(file, box)
    else if (['udta', 'meta', 'uuid'].includes(box.type)) yield* skipped(box)
  }
}

/** Players skip a box of the type "free". */
function* skipped({ at, from, to }: Box): Generator<Patch> {
  yield { from: at + 4, to: at + 8, bytes: Buffer.from('free') }
  yield { from, to }
}
