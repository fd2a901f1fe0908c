import type { FileParts, Patch } from './fileParts.ts'

/** How the comments of the usual formats begin. */
const commentHeads = ['OpusTags', '\x03vorbis', '\x81theora']

/** No program, no comments, and the bit with which Vorbis ends them. */
const noComments = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 1])

/** Ogg files consist of pages. The comments stand on those before the sound, and may fill many with a picture. */
export async function* oggMetadata({ size, read }: FileParts): AsyncGenerator<Patch> {
  let isComment = false
  for (let at = 0, end = 0; at + 27 <= size; at = end) {
    const head = await read(at, 27 + 255)
    const lengths = head.subarray(27, 27 + head.readUInt8(26))
    const from = at + 27 + lengths.length
    end = from + sumOf(lengths)
    const flags = head.readUInt8(5)
    if (flags & 2) continue
    if (head.readBigInt64LE(6) > 0n) return
    const beginning = (await read(from, 8)).toString('latin1')
    const isContinued = (flags & 1) !== 0
    const start = isContinued ? undefined : commentHeads.find((text) => beginning.startsWith(text))
    isComment = isContinued ? isComment : start !== undefined
    if (!isComment) continue
    // What ends on this page has a length below 255.
    const last = lengths.findIndex((length) => length < 255)
    const to = last < 0 ? end : from + sumOf(lengths.subarray(0, last + 1))
    const shown = Buffer.concat(start ? [Buffer.from(start, 'latin1'), noComments] : [])
    const page = Buffer.from(await read(at, end - at))
    page.fill(0, 22, 26).fill(0, from - at, to - at)
    shown.copy(page, from - at, 0, to - from)
    yield { from, to, bytes: shown }
    yield { from: at + 22, to: at + 26, bytes: checksumOf(page) }
    if (last >= 0) isComment = false
  }
}

const sumOf = (lengths: Buffer) => lengths.reduce((sum, length) => sum + length, 0)

/** The checksum of each byte. It counts the bits in another order than the one of ZIP and PNG. */
const checksums = Int32Array.from({ length: 256 }, (_, byte) => {
  let sum = byte << 24
  for (let bit = 0; bit < 8; bit++) sum = (sum << 1) ^ (sum < 0 ? 0x04c11db7 : 0)
  return sum
})

/** Players skip a page whose checksum is wrong. */
function checksumOf(page: Buffer): Buffer {
  const checksum = Buffer.alloc(4)
  checksum.writeInt32LE(page.reduce((sum, byte) => (sum << 8) ^ (checksums[(sum >>> 24) ^ byte] ?? 0), 0))
  return checksum
}
