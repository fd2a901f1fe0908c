import type { FileParts } from './fileParts.ts'

/** Films, HEIC and AVIF photos consist of these: the length, a type of four letters, and the content, often more boxes. */
export interface Box {
  type: string
  at: number
  /** Where the content begins. */
  from: number
  to: number
}

export async function* boxesIn(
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

/** Returns the last box of each type. */
export async function boxesByType(
  file: FileParts,
  range: Pick<Box, 'from' | 'to'>,
): Promise<Map<string, Box>> {
  const boxes = new Map<string, Box>()
  for await (const box of boxesIn(file, range)) boxes.set(box.type, box)
  return boxes
}
