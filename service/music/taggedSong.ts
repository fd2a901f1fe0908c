/** Seven bits a byte. */
const tagSize = (size: number) => Buffer.from([21, 14, 7, 0].map((shift) => (size >> shift) & 0x7f))

const frame = (id: string, content: Buffer) =>
  Buffer.concat([Buffer.from(id), tagSize(content.length), Buffer.alloc(2), content])

const textFrame = (id: string, text: string) => frame(id, Buffer.from(`\u0003${text}`))

interface SongOptions {
  title: string
  artist: string
  cover?: Buffer
  seconds?: number
}

/** Silence as an MP3 file that names its title, artist and cover. For tests. */
export function taggedSong({ title, artist, cover, seconds = 1 }: SongOptions) {
  const frames = [textFrame('TIT2', title), textFrame('TPE1', artist)]
  if (cover) frames.push(frame('APIC', Buffer.concat([Buffer.from('\u0003image/png\0\u0003\0'), cover])))
  const tags = Buffer.concat(frames)
  // MPEG 1 Layer III, 32 kbit/s, 44.1 kHz, mono: 104 bytes and 26 ms each.
  const silence = Buffer.concat([Buffer.from([0xff, 0xfb, 0x10, 0xc4]), Buffer.alloc(100)])
  const head = Buffer.concat([Buffer.from('ID3\u0004\0\0'), tagSize(tags.length)])
  return Buffer.concat([head, tags, ...Array.from({ length: 38 * seconds }, () => silence)])
}
