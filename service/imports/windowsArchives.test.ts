import { zipSync } from 'fflate'
import iconv from 'iconv-lite'
import { expect, test } from 'vitest'
import { startService } from '../testService.ts'
import { decodeText } from './archive/decodeText.ts'
import { allNotes, call, importArchive } from './testImports.ts'

const service = await startService()
let people = 0

/** An archive as Windows packs it, with its names in a code page. */
function pack(files: readonly (readonly [name: string, content: Buffer])[], codePage: string) {
  const names = files.map(([name]) => iconv.encode(name, codePage).toString('latin1'))
  const places = names.map((name, index) => `${index}`.padEnd(name.length, '~'))
  const archive = zipSync(Object.fromEntries(files.map(([, content], index) => [places[index], content])))
  const packed = places.reduce(
    (text, place, index) => text.replaceAll(place, names[index] ?? ''),
    Buffer.from(archive).toString('latin1'),
  )
  return new Uint8Array(Buffer.from(packed, 'latin1'))
}

const countries = [
  ['Germany', 'cp850', 'windows-1252', 'Grüße', 'Schöne Grüße aus Köln, es geht uns gut.'],
  ['China', 'gbk', 'gbk', '目录', '今天天气很好，我们在公园里拍了照片。目录在这里。'],
  ['Japan', 'cp932', 'cp932', '写真', '今日は天気がよかったので、公園で写真を撮りました。'],
  ['Russia', 'cp866', 'windows-1251', 'чай', 'Сегодня мы пили чай в парке и сделали фотографию.'],
  ['Korea', 'cp949', 'cp949', '사진', '오늘은 날씨가 좋아서 공원에서 친구와 사진을 찍었습니다.'],
  ['Taiwan', 'cp950', 'cp950', '照片', '今天天氣很好，我們在公園裡拍了照片，然後一起回家吃飯。'],
  ['Poland', 'cp852', 'windows-1250', 'Żółty', 'Dzisiaj byliśmy w parku i zrobiliśmy zdjęcie. Żółty liść.'],
  ['Greece', 'cp737', 'windows-1253', 'Γάλα', 'Σήμερα ήμασταν στο πάρκο και ήπιαμε γάλα με τα παιδιά.'],
  [
    'Turkey',
    'cp857',
    'windows-1254',
    'Işık',
    'Bugün parktaydık ve güzel bir fotoğraf çektik. Işık çok güzeldi.',
  ],
] as const

test.each(countries)('an archive that Windows packed in %s comes in whole', async (...country) => {
  const [, codePage, encoding, name, text] = country
  const visitor = await service.visitor().signUp(`person${++people}@example.com`)
  const other = text.slice(0, 8)
  const files = [
    [`${name}.md`, iconv.encode(`${text} ![](${name}.png)`, encoding)],
    [`${name}.png`, Buffer.from('picture')],
    [`${other}.md`, Buffer.from(`[[${name}]]`)],
  ] as const
  await importArchive(visitor, 'GENERIC', pack(files, codePage))
  const notes = await allNotes(visitor)
  const note = notes.find(({ content }) => content.startsWith(`# ${name}\n`))
  const [picture] = note?.attachments ?? []
  expect(note?.content).toBe(`# ${name}\n\n${text} ![](${picture?.path})`)
  expect(picture?.name).toBe(`${name}.png`)
  const link = `# ${other}\n\n[${name}](/detail?id=${note?.id})`
  expect(notes.find(({ id }) => id !== note?.id)?.content).toBe(link)
})

test.each([
  ['Western', 'cp850', 'windows-1252', 'Grüße', 'Größe, Créée'],
  ['Western', 'cp850', 'utf8', 'Café', 'α, β, γ'],
  ['Chinese', 'gbk', 'gbk', '中', '文测'],
])('a few %s words are enough', async (_, codePage, encoding, name, text) => {
  const visitor = await service.visitor().signUp(`person${++people}@example.com`)
  await importArchive(visitor, 'GENERIC', pack([[`${name}.md`, iconv.encode(text, encoding)]], codePage))
  expect(await allNotes(visitor)).toMatchObject([{ content: `# ${name}\n\n${text}` }])
})

test.each([
  [
    'is',
    'cp850',
    'windows-1252',
    'Miðlar',
    'Hvort opna skuli möppu sjálfkrafa fyrir sjálfkrafa tengda miðla',
  ],
  ['pl,en;q=0.9', 'cp852', 'windows-1250', 'Łąka', 'Żółw'],
  ['ru-RU,ru;q=0.9,en;q=0.8', 'cp866', 'windows-1251', 'Чай', 'Я дома, Anna'],
  ['en-US,el;q=0.9', 'cp737', 'windows-1253', 'Γάλα', 'Ναι'],
  ['tr', 'cp857', 'windows-1254', 'Çay', 'Düşünür, görünür'],
  ['zh-CN', 'gbk', 'gbk', '茶', '买 iPad'],
  ['ja', 'cp932', 'cp932', '茶', 'iPhoneを買う'],
  ['ja', 'cp932', 'cp932', '茶', 'AI検索'],
  ['ko-KR', 'cp949', 'cp949', '차', '안녕'],
  ['zh-TW,zh;q=0.9', 'cp950', 'cp950', '茶', '買米'],
])('a few words are read as people write whose browser asks for %s', async (languages, ...note) => {
  const [codePage, encoding, name, text] = note
  const visitor = await service.visitor().signUp(`person${++people}@example.com`)
  visitor.languages = languages
  await importArchive(visitor, 'GENERIC', pack([[`${name}.md`, iconv.encode(text, encoding)]], codePage))
  expect(await allNotes(visitor)).toMatchObject([{ content: `# ${name}\n\n${text}` }])
})

test('a few words beside longer texts are read as these are', async () => {
  const visitor = await service.visitor().signUp(`person${++people}@example.com`)
  const texts = ['今日は天気がよかったので、公園で写真を撮りました。楽しかったです。', 'AI検索']
  const files = texts.map((text, index) => [`${index}.md`, iconv.encode(text, 'cp932')] as const)
  await importArchive(visitor, 'GENERIC', pack(files, 'latin1'))
  const contents = (await allNotes(visitor)).map(({ content }) => content)
  expect(contents.sort()).toEqual(texts.map((text, index) => `# ${index}\n\n${text}`))
})

test('the language that people have chosen counts more than those of their browser', async () => {
  const visitor = await service.visitor().signUp(`person${++people}@example.com`)
  visitor.languages = 'el'
  await call(visitor, 'config.set', { key: 'language', value: 'ru' })
  await importArchive(visitor, 'GENERIC', pack([['a.md', iconv.encode('Да', 'windows-1251')]], 'latin1'))
  expect(await allNotes(visitor)).toMatchObject([{ content: '# a\n\nДа' }])
})

test.each(['één', 'Hyvää yötä', 'gemäß', '« Oui »', 'è già là', 'på ö', 'Öl', '10×13'])(
  'Western text stays so in every country: %s',
  (text) => {
    for (const encoding of ['gbk', 'cp932', 'windows-1251', 'cp949', 'cp950', 'windows-1253'])
      expect(decodeText(iconv.encode(text, 'windows-1252'), { possible: [encoding] })).toBe(text)
  },
)

test.each(['utf-16le', 'utf-16be'])('texts in %s are read by their mark', (encoding) => {
  expect(decodeText(iconv.encode('\uFEFFAda, één', encoding))).toBe('\uFEFFAda, één')
})

test('a damaged letter of UTF-8 spoils no others', async () => {
  const visitor = await service.visitor().signUp(`person${++people}@example.com`)
  const name = Buffer.from('Żółty liść.md').toString('latin1')
  const cut = Buffer.from('Żółty liść spadł 😀').subarray(0, -1)
  const files = [
    [name, cut],
    ['Jesie\xf1.md', Buffer.of()],
  ] as const
  await importArchive(visitor, 'GENERIC', pack(files, 'latin1'))
  const contents = (await allNotes(visitor)).map(({ content }) => content)
  expect(contents).toContain('# Żółty liść\n\nŻółty liść spadł \uFFFD')
})
