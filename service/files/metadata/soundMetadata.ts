import type { FileParts, Patch } from './fileParts.ts'
import { riffParts } from './riffParts.ts'

/** MP3 files have a tag at the beginning, a short one at the end, or both. */
export async function* mp3Metadata({ size, read }: FileParts): AsyncGenerator<Patch> {
  const head = await read(0, 10)
  if (head.toString('latin1', 0, 3) === 'ID3') {
    // Seven bits of each byte count.
    const length = head.subarray(6).reduce((sum, byte) => sum * 128 + (byte & 127), 0)
    yield { from: 10, to: 10 + length }
  }
  const from = Math.max(0, size - 128)
  if ((await read(from, 3)).toString('latin1') === 'TAG') yield { from, to: size }
}

export async function* wavMetadata(file: FileParts): AsyncGenerator<Patch> {
  for await (const { type, from, to } of riffParts(file)) {
    // A recorder that was cut off has written no length. All that follows is sound.
    if (type === 'data' && from === to) return
    if (!/^(?:fmt |fact|data)$/.test(type)) yield { from, to }
  }
}

const padding = 1
/** The format of the sound, and where each second begins. */
const keptBlocks = [0, 3]

export async function* flacMetadata({ size, read }: FileParts): AsyncGenerator<Patch> {
  for (let at = 4, isLast = false; !isLast && at + 4 <= size; ) {
    const head = await read(at, 4)
    const type = head.readUInt8(0) & 127
    isLast = type !== head.readUInt8(0)
    const to = at + 4 + head.readUIntBE(1, 3)
    if (!keptBlocks.includes(type)) {
      yield { from: at, to: at + 1, bytes: Buffer.from([padding + (isLast ? 128 : 0)]) }
      yield { from: at + 4, to }
    }
    at = to
  }
}
