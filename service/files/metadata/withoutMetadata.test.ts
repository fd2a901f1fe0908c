import { randomUUID } from 'node:crypto'
import { Readable } from 'node:stream'
import { buffer } from 'node:stream/consumers'
import sharp from 'sharp'
import { expect, test } from 'vitest'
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
  const film = (ofFilm: Buffer, ofTrack: Buffer) =>
    Buffer.concat([
      box('ftyp', 'qt  '),
      box('mdat', 'pictures udta'),
      box('moov', box('mvhd', 'x'), box('trak', box('tkhd', 'y'), ofTrack), ofFilm),
    ])
  const free = box('free', Buffer.alloc(place.length - 8))
  const [taken, clean] = [film(place, place), film(free, free)]
  for (let start = 0; start < taken.length; start++) {
    expect(await shown(taken, start)).toEqual(clean.subarray(start))
  }
})

test.each([
  ['cut off', '\0\0\0\x18ftypheic\0\0'],
  ['of empty boxes', `\0\0\0\x08ftyp${'\0'.repeat(100_000)}`],
  ['with a list of nonsense', `\0\0\0\x08ftyp\0\0\x02\0meta${'x'.repeat(504)}`],
  ['with a segment longer than itself', '\xff\xd8\xff\xc0\xff\xff pixels'],
])('a damaged file %s stays as it is', async (_, text) => {
  const file = Buffer.from(text, 'latin1')
  expect(await shown(file)).toEqual(file)
})
