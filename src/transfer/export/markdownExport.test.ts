import { crc32 } from 'node:zlib'
import { strFromU8, unzipSync } from 'fflate'
import { expect, test, vi } from 'vitest'
import type { Note } from '../../contracts/notes/note.ts'
import { buildMarkdownExportZip } from './buildMarkdownExportZip.ts'
import { cleanExportName, exportFileName } from './exportNames.ts'
import { fetchFile } from './fetchFile.ts'
import { MissingFileError, patiently } from './patiently.ts'

test('every note gets a name of its own, in any letter case', () => {
  const used = new Map<string, number>()
  const names = [
    'Plan',
    'plan',
    'Plan (1)',
    'PLAN',
    'Maß',
    'MASS',
    'a/b: c',
    '  ',
    '\n\nSecond line\nThird',
    '![](/api/file/a.png)\n# [Bread](/detail?id=1) of 2024-12-25',
    '```js\nrun()\n```',
  ].map((text) =>
    exportFileName(text.includes('\n') ? { title: null, content: text } : { title: text, content: '' }, used),
  )
  expect(names).toEqual([
    'Plan.md',
    'plan (1).md',
    'Plan (1) (1).md',
    'PLAN (2).md',
    'Maß.md',
    'MASS (1).md',
    'a b c.md',
    'note.md',
    'Second line.md',
    'Bread of 2024-12-25.md',
    'run().md',
  ])
  expect(cleanExportName(`${'x'.repeat(79)}😀`)).toBe('x'.repeat(79))
  expect(['.NET', '._x', '..', 'a\0b', 'Aux', 'Version 1. '].map(cleanExportName)).toEqual([
    'NET',
    '_x',
    'note',
    'a b',
    '_Aux',
    'Version 1',
  ])
})

const note = (content: string, more = {}) => ({ title: null, content, ...more }) as unknown as Note

/** The texts of the entries, and the comments that the archive keeps of them. */
async function entriesOf(blob: Blob) {
  const files = unzipSync(new Uint8Array(await blob.arrayBuffer()))
  const texts = Object.fromEntries(Object.entries(files).map(([name, bytes]) => [name, strFromU8(bytes)]))
  const { 'details/all/1.json': comments = '{}', ...entries } = texts
  return { entries, comments: JSON.parse(comments) }
}

test('an archive holds the notes of all pages, and each file once', async () => {
  const photo = { id: 'f', name: 'My photo #1.png', path: '/api/file/a1.png', mime: 'image/png' }
  const cover = { id: 'c', name: 'Cover: 1.png', path: '/api/file/c1.png', mime: 'image/png' }
  const whole = {
    ...{
      id: '1',
      attachments: [{ ...photo, size: 1 }],
      references: [],
      createdAt: '1875-01-01',
      updatedAt: '',
    },
    metadata: { coverUrl: cover.path },
  }
  const text =
    'See ![x](http://localhost:3000/api/file/a1.png?token=t) and [gone](/api/file/b2.pdf), like `/api/file/d4.pdf`'
  const pages = [
    [note(text, whole)],
    [note('Again /api/file/a1.png, not https://example.org/api/file/c3.png.', { title: 'Two' })],
  ]
  const { blob, count, missing } = await buildMarkdownExportZip({
    fetchPage: async ({ cursor = '0' }) => ({
      items: pages[Number(cursor)] ?? [],
      files: [cover],
      total: 2,
      snapshotAt: '',
      ...(cursor === '0' && { nextCursor: '1' }),
    }),
    async fetchFile(path) {
      if (path.endsWith('.pdf')) throw new MissingFileError()
      return { blob: new Blob(['pixels']), discard: async () => {} }
    },
  })
  expect(count).toBe(2)
  expect(missing).toEqual(['b2.pdf'])
  const { entries, comments } = await entriesOf(blob)
  const { 'files/My photo #1.png': ofPhoto, 'files/Cover 1.png': ofCover, ...others } = comments
  expect([ofPhoto, ofCover].map((record) => JSON.parse(record))).toMatchObject([photo, cover])
  const [record] = Object.values<string>(others)
  const place = 'files/My photo #1.png'
  expect(JSON.parse(record ?? '')).toMatchObject({
    files: [place],
    links: [{ at: 9, place }],
    // The picture may have another name in a later archive.
    unlinked: { crc32: crc32(text), size: text.length },
  })
  expect(entries).toEqual({
    'files/Cover 1.png': 'pixels',
    'files/My photo #1.png': 'pixels',
    'See x and gone, like api file d4.pdf.md':
      'See ![x](files/My%20photo%20%231.png) and [gone](/api/file/b2.pdf), like `/api/file/d4.pdf`',
    'Two.md': '# Two\n\nAgain files/My%20photo%20%231.png, not https://example.org/api/file/c3.png.',
  })
})

test('links between notes lead to their files, also to one that comes later', async () => {
  const contents = {
    a: '[later](/detail?id=b "B"), `[code](/detail?id=b)`, [gone](/detail?id=x)',
    b: '[back][1] [itself](/detail?id=b)\n\n[1]: /detail?id=a',
    c: '<a href="/detail?id=b">b</a> /detail?id=b',
  }
  const items = Object.entries(contents).map(([id, content]) =>
    note(content, { id, title: `${id} (1)`, attachments: [], references: [], createdAt: '2026-01-01' }),
  )
  const { blob } = await buildMarkdownExportZip({
    fetchPage: async () => ({ items, total: 3, snapshotAt: '' }),
    fetchFile: () => Promise.reject(new Error()),
  })
  const { entries, comments } = await entriesOf(blob)
  const [a, b] = ['a%20%281%29.md', 'b%20%281%29.md']
  expect(entries).toEqual({
    'a (1).md': `# a (1)\n\n[later](${b} "B"), \`[code](${b})\`, [gone](/detail?id=x)`,
    'b (1).md': `# b (1)\n\n[back][1] [itself](${b})\n\n[1]: ${a}`,
    'c (1).md': `# c (1)\n\n<a href="${b}">b</a> /detail?id=b`,
  })
  const markdown = `# c (1)\n\n${contents.c}`
  expect(JSON.parse(comments['c (1).md'])).toMatchObject({
    links: [{ at: 9, place: 'b (1).md' }],
    unlinked: { from: crc32(entries['c (1).md'] ?? ''), crc32: crc32(markdown), size: markdown.length },
  })
})

test('"unzip" gives the entries their names and rights', async () => {
  const { blob } = await buildMarkdownExportZip({
    fetchPage: async () => ({ items: [note('Grüße')], total: 1, snapshotAt: '' }),
    fetchFile: () => Promise.reject(new Error()),
  })
  const archive = Buffer.from(await blob.arrayBuffer())
  const entry = archive.lastIndexOf('PK\x01\x02')
  const [system, rights] = [archive[entry + 5], archive.readUInt16LE(entry + 40)]
  expect([system, rights]).toEqual([3, 0o100644])
})

test('a restart of the service leaves no file out, a long one ends the export, and a file that it can never read is named', async () => {
  vi.useFakeTimers()
  const answers = [
    new Response('', { status: 503 }),
    undefined,
    new Response('pixels', { headers: { 'content-length': '6' } }),
  ]
  const request = vi.spyOn(window, 'fetch').mockImplementation(async () => {
    const answer = answers.shift()
    if (!answer) throw new TypeError('Failed to fetch')
    return answer
  })
  const file = fetchFile('/api/file/a1.png')
  await vi.runAllTimersAsync()
  expect(await (await file).blob.text()).toBe('pixels')

  const fetchPage = async () => ({ items: [note('![x](/api/file/a1.png)')], total: 1, snapshotAt: '' })
  const ending = buildMarkdownExportZip({ fetchPage, fetchFile }).catch(() => 'stopped')
  await vi.runAllTimersAsync()
  expect(await ending).toBe('stopped')

  const refused = () => new Response('', { status: 500 })
  const brokenOff = () => new Response(new ReadableStream({ start: (body) => body.error(new TypeError()) }))
  for (const answer of [refused, brokenOff]) {
    request.mockImplementation(async () => answer())
    const withoutFile = buildMarkdownExportZip({ fetchPage, fetchFile })
    await vi.runAllTimersAsync()
    expect(await withoutFile).toMatchObject({ count: 1, missing: ['a1.png'] })
  }
  request.mockRestore()
  vi.useRealTimers()
})

test('a full device is not taken for a service that does not answer', async () => {
  const full = new DOMException('No room', 'QuotaExceededError')
  await expect(patiently(() => Promise.reject(full), undefined)).rejects.toBe(full)
})

test('what is too long for the comment of an entry has a file of its own', async () => {
  const metadata = { outline: 'x'.repeat(70_000) }
  const whole = { id: '1', attachments: [], references: [], createdAt: '2026-01-01', metadata }
  const { blob } = await buildMarkdownExportZip({
    fetchPage: async () => ({ items: [note('Plan', whole)], total: 1, snapshotAt: '' }),
    fetchFile: () => Promise.reject(new Error()),
  })
  const { entries, comments } = await entriesOf(blob)
  const { 'details/Plan.md.json': details = '', ...others } = entries
  expect(others).toEqual({ 'Plan.md': 'Plan' })
  expect(comments).toEqual({ 'Plan.md': '{"quenzo":1,"details":"details/Plan.md.json"}' })
  expect(JSON.parse(details)).toMatchObject({ id: '1', metadata })
  expect(await blob.text()).toContain('{"quenzo":1,"details":"details/Plan.md.json"}')
})

test('a cancelled export ends, and an empty one writes nothing', async () => {
  const options = { fetchFile: () => Promise.reject(new Error()) }
  const fetchPage = async () => ({ items: [], total: 0, snapshotAt: '' })
  expect(await buildMarkdownExportZip({ ...options, fetchPage })).toMatchObject({ count: 0 })
  const cancelled = buildMarkdownExportZip({ ...options, fetchPage, signal: AbortSignal.abort() })
  await expect(cancelled).rejects.toMatchObject({ name: 'AbortError', message: 'Export cancelled' })

  // Also while it waits for the service.
  vi.useFakeTimers()
  const running = new AbortController()
  const request = patiently(() => Promise.reject(new TypeError('Failed to fetch')), running.signal)
  const waiting = expect(request).rejects.toMatchObject({ name: 'AbortError' })
  await vi.advanceTimersByTimeAsync(10_000)
  running.abort()
  await waiting
  vi.useRealTimers()
})
