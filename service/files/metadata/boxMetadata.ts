import { type Box, boxesByType, boxesIn } from './boxes.ts'
import type { FileParts, Patch } from './fileParts.ts'
import { itemMetadata } from './itemMetadata.ts'
import { tiffMetadata } from './tiffMetadata.ts'

/** What cameras and programs add. Some keep places in boxes that count as free, and phones the seconds around a photo. */
const added = new Set([
  ...['udta', 'uuid', 'free', 'skip', 'mpvd', 'sefd', 'xml ', 'bxml', 'ilst', 'keys'],
  // In JPEG XL, where they may be packed, or kept to restore the JPEG file that it was.
  ...['Exif', 'jumb', 'brob', 'jbrd'],
])

/** For films, and photos in the formats of films: HEIC, AVIF, CR3 and JPEG XL. */
export async function* boxMetadata(file: FileParts): AsyncGenerator<Patch> {
  const isRaw = (await file.read(8, 4)).toString('latin1') === 'crx '
  for await (const box of boxesIn(file, { from: 0, to: file.size })) {
    if (box.type === 'moov') yield* isRaw ? rawMetadata(file, box) : filmMetadata(file, box)
    else if (box.type === 'meta') yield* listMetadata(file, box)
    else if (added.has(box.type)) yield* skipped(box)
  }
}

/** Photos need this list of what is where. */
async function* listMetadata(file: FileParts, { from, to }: Box): AsyncGenerator<Patch> {
  const boxes = await boxesByType(file, { from: from + 4, to })
  for (const box of boxes.values()) if (added.has(box.type)) yield* skipped(box)
  yield* itemMetadata(file, boxes)
}

async function* filmMetadata(file: FileParts, film: Box): AsyncGenerator<Patch> {
  for await (const box of boxesIn(file, film)) {
    const isTrack = box.type === 'trak'
    if (isTrack && !(await isOfReadings(file, box))) yield* trackMetadata(file, box)
    else if (isTrack || box.type === 'meta' || added.has(box.type)) yield* skipped(box)
  }
}

async function* trackMetadata(file: FileParts, track: Box): AsyncGenerator<Patch> {
  for await (const box of boxesIn(file, track)) {
    if (box.type === 'meta' || added.has(box.type)) yield* skipped(box)
  }
}

/** Whether a track has no pictures or sounds, but where the camera was at each second. */
async function isOfReadings(file: FileParts, track: Box): Promise<boolean> {
  const media = (await boxesByType(file, track)).get('mdia')
  const handler = media && (await boxesByType(file, media)).get('hdlr')
  return handler !== undefined && (await file.read(handler.from + 8, 4)).toString('latin1') === 'meta'
}

/** Raw photos can't be developed without the make and the settings of their camera. */
async function* rawMetadata(file: FileParts, photo: Box): AsyncGenerator<Patch> {
  const settings = (await boxesByType(file, photo)).get('uuid')
  if (!settings) return
  // After an ID of 16 bytes.
  for await (const box of boxesIn(file, { from: settings.from + 16, to: settings.to })) {
    if (box.type === 'CMT1' || box.type === 'CMT2') yield* tiffMetadata(file, box.from)
    // The place.
    else if (box.type === 'CMT4') yield* skipped(box)
  }
}

/** Players skip a box of the type "free". */
function* skipped({ at, from, to }: Box): Generator<Patch> {
  yield { from: at + 4, to: at + 8, bytes: Buffer.from('free') }
  yield { from, to }
}
