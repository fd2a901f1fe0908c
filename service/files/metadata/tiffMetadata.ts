import type { FileParts, Patch } from './fileParts.ts'

/** Bytes of a value, by its type. */
const sizes = [0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8]

const text = 2

/** Raw photos can't be developed without the make and the model of their camera. */
const camera = new Set([271, 272])

/** XMP, IPTC, and what Photoshop writes. */
const foreign = new Set([700, 33723, 34377])

const exifList = 34665
const placeList = 34853

const mostPages = 20

/** For TIFF files, and raw photos in this format. They consist of lists of values, one for each page. */
export async function* tiffMetadata({ read }: FileParts): AsyncGenerator<Patch> {
  const isLittle = (await read(0, 2)).toString('latin1') === 'II'
  const number = async (at: number, size: number) => {
    const bytes = await read(at, size)
    return isLittle ? bytes.readUIntLE(0, size) : bytes.readUIntBE(0, size)
  }

  async function* valuesIn(list: number) {
    const end = list + 2 + (await number(list, 2)) * 12
    for (let entry = list + 2; entry < end; entry += 12) {
      const tag = await number(entry, 2)
      const type = await number(entry + 2, 2)
      const length = (await number(entry + 4, 4)) * (sizes[type] ?? 0)
      // Short values stand in the list itself.
      const from = length > 4 ? await number(entry + 8, 4) : entry + 8
      yield { tag, type, from, to: from + length }
    }
  }

  async function* metadataIn(list: number): AsyncGenerator<Patch> {
    for await (const { tag, type, from, to } of valuesIn(list)) {
      if ((type === text && !camera.has(tag)) || foreign.has(tag)) yield { from, to }
    }
  }

  let list = await number(4, 4)
  for (let page = 0; list > 0 && page < mostPages; page++) {
    yield* metadataIn(list)
    for await (const { tag, from } of valuesIn(list)) {
      if (tag === exifList) yield* metadataIn(await number(from, 4))
      if (tag === placeList) {
        for await (const { from: start, to } of valuesIn(await number(from, 4))) yield { from: start, to }
      }
    }
    list = await number(list + 2 + (await number(list, 2)) * 12, 4)
  }
}
