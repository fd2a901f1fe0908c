/** What the part of a WebM file begins with that can have its length. Its size follows, in one byte if it is below 127. */
const info = [0x15, 0x49, 0xa9, 0x66]

/**
 * Adds its length to a WebM recording. Chromium leaves it out, and then no player but ours shows it or lets people jump ahead in
 * a lecture, neither on a shared page nor in a downloaded file.
 */
export async function withLength(file: File, seconds: number): Promise<File> {
  const start = new Uint8Array(await file.slice(0, 200).arrayBuffer())
  const at = start.findIndex((_, index) => info.every((byte, offset) => start[index + offset] === byte))
  const end = at + info.length
  const length = new DataView(new ArrayBuffer(11))
  length.setUint32(0, 0x44898800)
  length.setFloat64(3, seconds * 1000)
  const size = (start[end] ?? 0) + length.byteLength
  if (at < 0 || size < 0x80 || size > 0xfe) return file
  const parts = [file.slice(0, end), Uint8Array.of(size), length, file.slice(end + 1)]
  return new File(parts, file.name, { type: file.type })
}
