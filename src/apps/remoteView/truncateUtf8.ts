const encoder = new TextEncoder()

/** Truncates a text to a number of bytes, without splitting a character. */
export function truncateUtf8(text: string, bytes: number): string {
  // Only encodes whole characters that fit.
  const { read } = encoder.encodeInto(text, new Uint8Array(bytes))
  return text.slice(0, read)
}
