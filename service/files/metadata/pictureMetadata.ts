import { crc32 } from 'node:zlib'
import type { FileParts, Patch } from './fileParts.ts'
import { riffParts } from './riffParts.ts'
import { turnOnly } from './turnOnly.ts'

const exifHead = 'Exif\0\0'

/** Bytes. The turn stands at the beginning. */
const longestExif = 65_536

/** What cameras write at the beginning of a photo, without all but its turn. */
function shownExif(content: Buffer): Buffer | undefined {
  const hasHead = content.toString('latin1', 0, exifHead.length) === exifHead
  const turn = turnOnly(hasHead ? content.subarray(exifHead.length) : content)
  return turn && hasHead ? Buffer.concat([Buffer.from(exifHead), turn]) : turn
}

/** Without these, the colors would change. */
const keptSegment = /^(?:JFIF|ICC_PROFILE|Adobe)\0/

export async function* jpegMetadata(file: FileParts): AsyncGenerator<Patch> {
  let end = 2
  for (let at = await nextMarker(file, end); at + 4 <= file.size; at = await nextMarker(file, end)) {
    const head = await file.read(at, 4)
    const marker = head.readUInt8(1)
    if (marker === 0xd9) {
      // Phones append whole films.
      yield { from: at + 2, to: file.size }
      return
    }
    const from = at + 4
    end = at + 2 + head.readUInt16BE(2)
    if ((marker >= 0xe0 && marker <= 0xef) || marker === 0xfe) {
      const content = await file.read(from, end - from)
      if (!keptSegment.test(content.toString('latin1', 0, 12))) {
        yield { from, to: end, bytes: shownExif(content) }
      }
    }
  }
}

/** Skips pixels: in them, 255 is followed by 0 or the number of a restart. */
async function nextMarker({ size, readOn }: FileParts, from: number): Promise<number> {
  for (let at = from; at + 1 < size; ) {
    const pixels = await readOn(at)
    for (let sign = pixels.indexOf(0xff); sign >= 0; sign = pixels.indexOf(0xff, sign + 1)) {
      const next = pixels[sign + 1]
      if (next !== undefined && next !== 0 && next !== 0xff && (next & 0xf8) !== 0xd0) return at + sign
    }
    // The last byte may belong to the next ones.
    at += Math.max(1, pixels.length - 1)
  }
  return size
}

/** Everything that draws the picture begins with a capital letter, or is one of these. */
const keptChunk = /^(?:[A-Z]|tRNS|gAMA|cHRM|sRGB|iCCP|cICP|mDCV|cLLI|sBIT|bKGD|hIST|pHYs|sPLT|acTL|fcTL|fdAT)/

/** Bytes. Readers skip longer ones, whatever their checksum. */
const longestChunk = 50_000_000
const zeros = Buffer.alloc(65_536)

/** The checksum of a chunk that begins with these bytes and has only zeros after them. */
function checksumOf(beginning: Buffer, length: number): Buffer {
  let sum = crc32(beginning)
  for (let left = length - beginning.length; left > 0; left -= zeros.length) {
    sum = crc32(zeros.subarray(0, left), sum)
  }
  const checksum = Buffer.alloc(4)
  checksum.writeUInt32BE(sum)
  return checksum
}

export async function* pngMetadata({ size, read }: FileParts): AsyncGenerator<Patch> {
  for (let at = 8; at + 12 <= size; ) {
    const head = await read(at, 8)
    const type = head.toString('latin1', 4)
    const length = head.readUInt32BE(0)
    const end = at + 12 + length
    if (type === 'IEND') {
      yield { from: end, to: size }
      return
    }
    if (!keptChunk.test(type)) {
      const turn = type === 'eXIf' ? turnOnly(await read(at + 8, Math.min(length, longestExif))) : undefined
      // Readers skip a type that they don't know, if its checksum is right.
      const shown = turn
        ? Buffer.concat([Buffer.from(type), turn]).subarray(0, 4 + length)
        : Buffer.from('noNe')
      yield { from: at + 4, to: end - 4, bytes: shown }
      if (length <= longestChunk) yield { from: end - 4, to: end, bytes: checksumOf(shown, 4 + length) }
    }
    at = end
  }
}

const keptPart = /^(?:VP8[ LX]|ALPH|ANIM|ANMF|ICCP)$/

export async function* webpMetadata(file: FileParts): AsyncGenerator<Patch> {
  for await (const { type, from, to } of riffParts(file)) {
    if (keptPart.test(type)) continue
    const exif = type === 'EXIF' && (await file.read(from, Math.min(to - from, longestExif)))
    yield { from, to, bytes: exif ? shownExif(exif) : undefined }
  }
}
