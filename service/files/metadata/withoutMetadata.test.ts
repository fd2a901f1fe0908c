import { randomUUID } from 'node:crypto'
import { Readable } from 'node:stream'
import { buffer } from 'node:stream/consumers'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { taggedSong } from '../../music/taggedSong.ts'
import { withoutMetadata } from './withoutMetadata.ts'

/** What others get of a file, from this byte on. */
async function shown(file: Buffer, start = 0) {
  const open = async (range: { start: number; end: number }) =>
    // In small pieces, as over a slow line.
    Readable.from(
      file
        .subarray(range.start, range.end + 1)
        .toString('latin1')
        .match(/.{1,37}/gs) ?? [],
    ).map((piece) => Buffer.from(piece, 'latin1'))
  const content = await withoutMetadata(randomUUID(), { size: file.length, open })
  return buffer(await content.open({ start, end: content.size - 1 }))
}

test.each(['jpeg', 'png', 'webp', 'avif', 'tiff'] as const)(
  'a %s picture keeps its pixels, colors and turn, and loses what else its camera wrote',
  async (format) => {
    const pixels = { create: { width: 40, height: 20, channels: 3, background: 'tomato' } } as const
    const picture = sharp(pixels)
      .withExif({ IFD0: { Artist: 'Ann Secret' } })
      .withXmp('<x:xmpmeta xmlns:x="adobe:ns:meta/">Ann Secret</x:xmpmeta>')
      .withIccProfile('p3')
      .withMetadata({ orientation: 6 })
    const taken = await picture[format]().toBuffer()
    const clean = await shown(taken)
    const [before, after] = await Promise.all([taken, clean].map((file) => sharp(file).metadata()))
    expect(`${before?.exif} ${before?.xmp} ${taken}`).toContain('Secret')
    expect(`${after?.exif} ${after?.xmp} ${clean}`).not.toContain('Secret')
    expect(after).toMatchObject({ icc: before?.icc, autoOrient: before?.autoOrient })
    expect(clean).toHaveLength(taken.length)
    const draw = (file: Buffer) => sharp(file, { failOn: 'warning' }).autoOrient().raw().toBuffer()
    expect(await draw(clean)).toEqual(await draw(taken))
  },
)

test('the film behind a photo stays with its owner', async () => {
  const pixels = { create: { width: 40, height: 20, channels: 3, background: 'tomato' } } as const
  const photo = await sharp(pixels).jpeg({ progressive: true }).toBuffer()
  const film = Buffer.from('a film with a place')
  expect(await shown(Buffer.concat([photo, film]))).toEqual(Buffer.concat([photo, Buffer.alloc(film.length)]))
})

const box = (type: string, ...content: (string | Buffer)[]) => {
  const inside = Buffer.concat(content.map((part) => Buffer.from(part)))
  const head = Buffer.from(`\0\0\0\0${type}`, 'latin1')
  head.writeUInt32BE(head.length + inside.length)
  return Buffer.concat([head, inside])
}

test('a film loses what its camera wrote, and players find the rest where it was, from any byte on', async () => {
  const place = box('udta', box('\u00a9xyz', '+53.5+009.9/ Ann Secret'))
  const track = (type: string, ...boxes: Buffer[]) =>
    box('trak', box('mdia', box('hdlr', `\0\0\0\0mhlr${type}`)), ...boxes)
  // Drones write down where they are at each second.
  const places = track('meta', place)
  const film = (ofFilm: Buffer, ofTrack: Buffer, secondTrack: Buffer) =>
    Buffer.concat([
      box('ftyp', 'qt  '),
      box('mdat', 'pictures udta'),
      box('moov', box('mvhd', 'x'), track('vide', ofTrack), secondTrack, ofFilm),
      box('moov', ofFilm),
    ])
  const free = ({ length }: Buffer) => box('free', Buffer.alloc(length - 8))
  const [taken, clean] = [film(place, place, places), film(free(place), free(place), free(places))]
  for (let start = 0; start < taken.length; start++) {
    expect(await shown(taken, start)).toEqual(clean.subarray(start))
  }
})

test('a raw photo in the format of films keeps what programs need to develop it', async () => {
  const picture = sharp({ create: { width: 4, height: 2, channels: 3, background: 'tomato' } })
  const taken = picture.withExif({ IFD0: { Make: 'Maker', Artist: 'Ann Secret' } }).jpeg()
  const { exif = Buffer.of() } = await sharp(await taken.toBuffer()).metadata()
  const settings = box(
    'uuid',
    Buffer.alloc(16),
    box('CMT1', exif.subarray(6)),
    box('CMT3', 'light'),
    box('CMT4', 'Secret'),
  )
  const clean = await shown(Buffer.concat([box('ftyp', 'crx '), box('moov', settings)]))
  expect(clean.toString()).toMatch(/CMT1.*Maker.*CMT3light/s)
  expect(clean.toString()).not.toContain('Secret')
})

test('raw photos in the formats of their makers lose the name of their owner', async () => {
  const picture = sharp({ create: { width: 4, height: 2, channels: 3, background: 'tomato' } })
  const taken = picture.withExif({ IFD0: { Make: 'Maker', Artist: 'Ann Secret' } })
  const { exif = Buffer.of() } = await sharp(await taken.jpeg().toBuffer()).metadata()
  const lists = exif.subarray(6)
  const named = (beginning: string) =>
    Buffer.concat([Buffer.from(beginning), lists.subarray(beginning.length)])
  const start = Buffer.alloc(100)
  start.write('FUJIFILMCCD-RAW ')
  start.writeUInt32BE(start.length, 84)
  const preview = Buffer.concat([Buffer.from([0xff, 0xd8, 0xff, 0xe1, 0, 0]), exif])
  const leading = Buffer.concat([start, preview])
  // A list with one value, which is the preview behind it.
  const listed = Buffer.alloc(26)
  listed.write('IIU\0\x08\0\0\0\x01\0\x2e\0\x07')
  listed.writeUInt32LE(preview.length, 14)
  listed.writeUInt32LE(listed.length, 18)
  const within = Buffer.concat([listed, preview])
  for (const photo of [named('IIRO'), named('IIRS'), named('IIU\0'), leading, within]) {
    const clean = await shown(photo)
    expect(photo.toString()).toContain('Secret')
    expect(clean.toString()).toContain('Maker')
    expect(clean.toString()).not.toContain('Secret')
  }
})

test('a JPEG XL picture loses what its camera wrote', async () => {
  const picture = (...metadata: Buffer[]) =>
    Buffer.concat([box('JXL ', '\r\n\x87\n'), box('ftyp', 'jxl '), ...metadata, box('jxlc', 'pixels')])
  const exif = box('Exif', 'Ann Secret')
  expect(await shown(picture(exif))).toEqual(picture(box('free', Buffer.alloc(10))))
})

const song = taggedSong({ title: 'Secret', artist: '' })
const tagged = song.indexOf('TIT2')
const sound = song.indexOf('\xff\xfb', 0, 'latin1')
const spoken = 'fmt \x02\0\0\0..data\x03\0\0\0abc\0'
/** A page of an Ogg file, with the lengths of its packets. */
const page = (flags: string, checksum: string, lengths: string, content: string) =>
  `OggS\0${flags}${'\0'.repeat(16)}${checksum}${String.fromCharCode(lengths.length)}${lengths}${content}`

test.each([
  [
    'MP3',
    Buffer.concat([song, Buffer.from('TAGSecret'.padEnd(128))]),
    Buffer.concat([
      song.subarray(0, tagged),
      Buffer.alloc(sound - tagged),
      song.subarray(sound),
      Buffer.alloc(128),
    ]),
  ],
  [
    'WAV',
    `RIFF....WAVE${spoken}bext\x06\0\0\0Secret`,
    `RIFF....WAVE${spoken}bext\x06\0\0\0${'\0'.repeat(6)}`,
  ],
  [
    'WAV of a recorder that was cut off',
    'RIFF....WAVELIST\x06\0\0\0Secretdata\0\0\0\0all the rest is sound',
    `RIFF....WAVELIST\x06\0\0\0${'\0'.repeat(6)}data\0\0\0\0all the rest is sound`,
  ],
  [
    'FLAC',
    'fLaC\0\0\0\x02..\x04\0\0\x06Secret\x86\0\0\x05Cover\xff\xf8',
    `fLaC\0\0\0\x02..\x01\0\0\x06${'\0'.repeat(6)}\x81\0\0\x05${'\0'.repeat(5)}\xff\xf8`,
  ],
  [
    'Ogg, where each page has a checksum',
    page('\x02', 'abcd', '\x08', 'OpusHead') +
      page('\0', 'abcd', '\xff', `OpusTags${'x'.repeat(247)}`) +
      page('\x01', 'abcd', '\x06\x05', 'Secretsetup'),
    page('\x02', 'abcd', '\x08', 'OpusHead') +
      page('\0', '\x1c\xdf\xd5\xf4', '\xff', `OpusTags${'\0'.repeat(8)}\x01${'\0'.repeat(238)}`) +
      page('\x01', '\x72\x53\xe2\x65', '\x06\x05', `${'\0'.repeat(6)}setup`),
  ],
])('a recording loses its title as %s', async (_, taken, clean) => {
  expect(await shown(Buffer.from(taken as string, 'latin1'))).toEqual(Buffer.from(clean as string, 'latin1'))
})

test.each([
  ['cut off', '\0\0\0\x18ftypheic\0\0'],
  ['of empty boxes', `\0\0\0\x08ftyp${'\0'.repeat(100_000)}`],
  ['with a list of nonsense', `\0\0\0\x08ftyp\0\0\x02\0meta${'x'.repeat(504)}`],
  ['with a segment longer than itself', '\xff\xd8\xff\xc0\xff\xff pixels'],
  ['with a text about MP3', 'ID3 tags hold the title of a song'],
  ['with a text about FLAC', 'fLaC is how such a file begins'],
  [
    'whose turn is the last that its camera wrote',
    '\xff\xd8\xff\xe1\0\x1eExif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\xff\xdb pixels',
  ],
  [
    'whose lists lead to themselves',
    `II*\0\x08\0\0\0\x98\x3a${'\x69\x87\x04\0\x01\0\0\0\x08\0\0\0'.repeat(15_000)}`,
  ],
])('a file %s stays as it is', async (_, text) => {
  const file = Buffer.from(text, 'latin1')
  expect(await shown(file)).toEqual(file)
})
