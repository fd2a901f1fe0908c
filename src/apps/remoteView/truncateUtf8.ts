const encoder = new TextEncoder()

/** The longest beginning of a text that fits into so many bytes. Never ends in half a character. */
export function truncateUtf8(text: string, bytes: number): string {
  // Encodes whole characters until the room is full.
  const { read } = encoder.encodeInto(text, new Uint8Array(bytes))
  return text.slice(0, read)
}
