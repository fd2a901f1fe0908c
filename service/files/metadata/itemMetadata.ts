import { type Box, boxesIn } from './boxes.ts'
import type { FileParts, Patch } from './fileParts.ts'

/** Bytes. Photos have some thousand. */
const longestList = 1_000_000

/** Reads one number after the other, each of so many bytes. */
const numbersIn = (list: Buffer) => {
  let at = 0
  return (size: number) => {
    at += size
    if (size === 8) return Number(list.readBigUInt64BE(at - 8))
    return size === 0 ? 0 : list.readUIntBE(at - size, size)
  }
}

/** The numbers of the items that hold Exif or XMP data. */
async function metadataItems(file: FileParts, { from, to }: Box): Promise<Set<number>> {
  const [version] = await file.read(from, 1)
  const found = new Set<number>()
  for await (const item of boxesIn(file, { from: from + (version === 0 ? 6 : 8), to })) {
    const head = await file.read(item.from, 14)
    const idSize = head.readUInt8(0) < 3 ? 2 : 4
    const type = head.toString('latin1', 6 + idSize, 10 + idSize)
    if (type === 'Exif' || type === 'mime') found.add(head.readUIntBE(4, idSize))
  }
  return found
}

/** Finds metadata by the boxes that name all items of a HEIC or AVIF photo, and say where the parts of each lie. */
export async function* itemMetadata(file: FileParts, boxes: Map<string, Box>): AsyncGenerator<Patch> {
  const [names, places, inner] = ['iinf', 'iloc', 'idat'].map((type) => boxes.get(type))
  if (!names || !places || places.to - places.from > longestList) return
  const metadata = await metadataItems(file, names)

  const number = numbersIn(await file.read(places.from, places.to - places.from))
  const version = number(1)
  number(3)
  const [sizes, moreSizes] = [number(1), number(1)]
  const [offset, length, base, index] = [sizes >> 4, sizes & 15, moreSizes >> 4, moreSizes & 15]
  // Without lengths, a few bytes could stand for billions of parts.
  if (length === 0) return
  const idSize = version < 2 ? 2 : 4
  for (let left = number(idSize); left > 0; left--) {
    const id = number(idSize)
    const isInner = version > 0 && (number(2) & 15) === 1
    number(2)
    const origin = number(base) + (isInner && inner ? inner.from : 0)
    for (let parts = number(2); parts > 0; parts--) {
      if (version > 0) number(index)
      const from = origin + number(offset)
      const to = from + number(length)
      if (metadata.has(id)) yield { from, to }
    }
  }
}
