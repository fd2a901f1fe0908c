import type { FileParts, Patch } from './fileParts.ts'

/** Bytes of a value, by its type. */
const sizes = [0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8]

const text = 2

/** Raw photos can't be developed without the make and the model of their camera. */
const camera = new Set([271, 272, 50708])

/** XMP, IPTC, what Photoshop writes, comments, and the title, comment, author, keywords and subject of Windows. */
const foreign = new Set([700, 33723, 34377, 37510, 40091, 40092, 40093, 40094, 40095])

/** A JPEG in which some cameras write everything once more. */
const preview = 46
const exifList = 34665
const placeList = 34853

/** Photos have some fifty. */
const mostValues = 1000
const mostLists = 2000

type Kind = 'page' | 'camera' | 'place'

/** For TIFF files, and raw photos in this format. They consist of lists of values, one for each page. */
export async function* tiffMetadata(file: FileParts, start = 0): AsyncGenerator<Patch> {
  const { read } = file
  const isLittle = (await read(start, 2)).toString('latin1') === 'II'
  const number = (bytes: Buffer, at: number, size: number) =>
    isLittle ? bytes.readUIntLE(at, size) : bytes.readUIntBE(at, size)

  const lists = new Map<number, Kind>()
  const add = (list: number, kind: Kind) => {
    // One that leads to itself would never end.
    if (list > 0 && !lists.has(list) && lists.size < mostLists) lists.set(list, kind)
  }

  add(number(await read(start + 4, 4), 0, 4), 'page')
  // Also reaches those that are added meanwhile.
  for (const [list, kind] of lists) {
    const count = number(await read(start + list, 2), 0, 2)
    if (count > mostValues) continue
    const values = await read(start + list + 2, count * 12 + 4)
    for (let value = 0; value < count * 12; value += 12) {
      const tag = number(values, value, 2)
      const type = number(values, value + 2, 2)
      const length = number(values, value + 4, 4) * (sizes[type] ?? 0)
      const content = number(values, value + 8, 4)
      if (tag === exifList) add(content, 'camera')
      if (tag === placeList) add(content, 'place')
      // One within another could lead to itself.
      if (tag === preview && start === 0) yield* previewMetadata(file, content)
      if (kind === 'place' || foreign.has(tag) || (type === text && !camera.has(tag))) {
        // Short values stand in the list itself.
        const from = start + (length > 4 ? content : list + 2 + value + 8)
        yield { from, to: from + length }
      }
    }
    if (kind === 'page') add(number(values, count * 12, 4), 'page')
  }
}

/** For the JPEG in a raw photo. Without its make and model, some programs can't develop the photo. */
export async function* previewMetadata(file: FileParts, at: number): AsyncGenerator<Patch> {
  const head = await file.read(at + 6, 4)
  if (head.toString() === 'Exif') yield* tiffMetadata(file, at + 12)
}
