import type { Patch } from './fileParts.ts'

interface Box {
  type: string
  from: number
  to: number
}

function boxesIn(list: Buffer, start: number, end = list.length): Box[] {
  const boxes = []
  for (let from = start; from + 8 <= end; ) {
    const to = from + list.readUInt32BE(from)
    if (to < from + 8 || to > end) break
    boxes.push({ type: list.toString('latin1', from + 4, from + 8), from, to })
    from = to
  }
  return boxes
}

/** Reads one number after the other, each of so many bytes. */
const numbersIn = (list: Buffer, at: number) => (size: number) => {
  at += size
  if (size === 8) return Number(list.readBigUInt64BE(at - 8))
  return size === 0 ? 0 : list.readUIntBE(at - size, size)
}

/** The numbers of the items that hold Exif or XMP data. */
function metadataItems(list: Buffer, { from, to }: Box): Set<number> {
  const first = from + (list.readUInt8(from + 8) === 0 ? 14 : 16)
  const items = boxesIn(list, first, to).map((item) => {
    const number = numbersIn(list, item.from + 12)
    const id = number(list.readUInt8(item.from + 8) < 3 ? 2 : 4)
    number(2)
    return { id, type: number(4) }
  })
  const types = ['Exif', 'mime'].map((type) => Buffer.from(type).readUInt32BE())
  return new Set(items.filter(({ type }) => types.includes(type)).map(({ id }) => id))
}

/**
 * Finds metadata by the list with which a HEIC or AVIF photo begins, at this place of the file. It names all items, and then
 * where the parts of each lie.
 */
export function* itemMetadata(list: Buffer, start: number): Generator<Patch> {
  const boxes = new Map(boxesIn(list, 12).map((box) => [box.type, box]))
  const [names, places, inner] = ['iinf', 'iloc', 'idat'].map((type) => boxes.get(type))
  if (!names || !places) return
  const metadata = metadataItems(list, names)

  const number = numbersIn(list, places.from + 8)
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
    const origin = number(base) + (isInner && inner ? start + inner.from + 8 : 0)
    for (let parts = number(2); parts > 0; parts--) {
      if (version > 0) number(index)
      const from = origin + number(offset)
      const to = from + number(length)
      if (metadata.has(id)) yield { from, to }
    }
  }
}
