import { createHash } from 'node:crypto'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { noteInputs } from '../../src/contracts/notes/noteInputs.ts'
import { searchInputs } from '../../src/contracts/notes/searchInputs.ts'
import { listNotes } from '../notes/listNotes.ts'
import { searchNotes } from '../notes/searchNotes.ts'
import { readTagTree } from '../tags/tagTree.ts'
import { migrate, migrations } from './migrations.ts'
import { addNoteFunctions } from './noteFunctions.ts'
import { openDatabase } from './openDatabase.ts'
import { repairFirstLayouts } from './repairFirstLayouts.ts'

const first = 'CREATE TABLE page (text TEXT)'
const second = "ALTER TABLE page ADD COLUMN colour TEXT DEFAULT 'white'"

let folder = ''

/** Runs these migrations on a database file, and returns the rows of its table. */
function start(steps: string[], more = '') {
  const database = new DatabaseSync(join(folder, 'older.sqlite'))
  try {
    migrate(database, steps)
    database.exec(more)
    return database.prepare('SELECT * FROM page').all()
  } finally {
    database.close()
  }
}

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'quenzo-migrations-'))
  start([first], "INSERT INTO page VALUES ('written long ago')")
})

afterEach(() => rmSync(folder, { recursive: true }))

test('an older file takes the steps that it lacks, once, and keeps what people wrote', () => {
  start([first, second])
  expect(start([first, second])).toEqual([{ text: 'written long ago', colour: 'white' }])
})

test('a step that fails changes nothing', () => {
  expect(() => start([first, `${second}; DROP TABLE none`])).toThrow('no such table')
  expect(start([first])).toEqual([{ text: 'written long ago' }])
})

test('a file from a newer version is left alone', () => {
  start([first, second])
  expect(() => start([first])).toThrow('newer version')

  // Its notes may lack a column that they have today.
  const newer = new DatabaseSync(join(folder, 'quenzo.sqlite'))
  newer.exec(
    "CREATE TABLE note (text TEXT); INSERT INTO note VALUES ('Still here'); PRAGMA user_version = 9999",
  )
  expect(() => openDatabase(folder)).toThrow('newer version')
  expect(newer.prepare('SELECT text FROM note').all()).toEqual([{ text: 'Still here' }])
  newer.close()
})

test('no step changes that has run on the files of people', () => {
  const hashes = migrations.map((sql) => createHash('sha256').update(sql).digest('hex').slice(0, 12))
  // A new step adds its line here. If another line differs, put that step back as it was, and append a new one.
  expect(hashes).toEqual([
    'c8f20a2dcfaa',
    '780780be4d82',
    '959cdedf9dc3',
    '6a4a834393d4',
    'f9ec67c5208d',
    '280a8a263ddc',
    'fd03a024b70f',
    '2d82dc0204cc',
    '38f78ae1e39a',
    '30ac7907762e',
    '36bafd3b0300',
    '7cf2575962f7',
    'b6dd20116aed',
    'd83663d8fc81',
    '0d1205931d57',
    '9ca9c237e56f',
    'bf06217f699d',
    '7ea4a36f1fdf',
    '94b194a95496',
    '02bd0d74ffed',
    '37c90fb4585c',
    '16faa6416d63',
    'ca6e7654914c',
    '80107dd2329a',
    'd845efa66381',
    '9c99cfec5adb',
    '4dee7f4af6f0',
    '838482326c2b',
    '929750820782',
    'ee3cca5fcdec',
    '31341298624a',
    '0b236211a68e',
    '0c49bd9e8ddb',
    'ecce2e21c243',
    '34d455b94c78',
    '796b738990cb',
    'd3c59d5a5a72',
    '0091abc1531b',
    'ecce2e21c243',
    'd08166d48ef8',
    'ecce2e21c243',
    '29c2b2cfa6b5',
    '30df8d99afeb',
    '6ff1a68fc369',
    'ca75af741049',
    'b92468d7fae7',
    'f7770c17a2b6',
    '9755a0ac7eb1',
    'b36649741a21',
    '024069e70219',
    '222bdf763107',
    'e951e1cdb79e',
    'ecce2e21c243',
    '5e7074a28ace',
  ])
})

test('older notes are found and tagged as if they were written today', async () => {
  const older = new DatabaseSync(join(folder, 'quenzo.sqlite'))
  addNoteFunctions(older)
  const step = migrations.findLastIndex((sql) => sql.includes('tagRows('))
  migrate(older, migrations.slice(0, step))
  older.exec(`
    INSERT INTO note VALUES ('a', 'me', 'QUENZ', 1, 0, 0, 0, 0, 0, 1, 1, '{}', NULL, '我们去[东京](https://a.example)玩 #’90s');
    INSERT INTO noteIndex (noteId, hasLink, hasTodo, words, searchText) VALUES ('a', 0, 0, 1, 'A FORMER VERSION');
  `)
  older.close()
  const database = openDatabase(folder)
  const { items } = await searchNotes(database, 'me', searchInputs.notes.parse({ query: '去东京玩' }))
  expect(items).toMatchObject([{ id: 'a', tagPaths: ['’90s'] }])
  expect(await readTagTree(database, 'me')).toMatchObject([{ path: '’90s' }])
  await database.destroy()
})

test('a change of what is derived from notes comes with a step that derives it anew', () => {
  const texts = [
    '# Résumé #cafe\u0301/trips #👩\u200D👩\u200D👧 #’90s #《三体：死神永生》 #كتاب، #काम।x',
    '我们去[东京](https://a.example)玩，**很**好 `a_b` snake\\_case\n- [ ] water',
    '![a](/api/file/0f8fad5b-d9cd-469f-a165-70867728950e.png) <mark>x</mark> <!-- #hidden --> ada@example.com',
    '---\ntags: [a]\n---\nĐà Łódź ½ ß ｗｉｄｅ 한국어 שָׁלוֹם ي',
    '```\n#none\n```\n| a | b |\n| - | - |\n| #cell | $a_1$ |',
  ]
  const functions = new DatabaseSync(':memory:')
  addNoteFunctions(functions)
  const derived = functions.prepare(
    "SELECT hasLink(?1), hasTodo(?1), countWords(?1), searchText('Title', ?1), withoutHiddenText(?1), tagRows(?1)",
  )
  const results = JSON.stringify(texts.map((text) => derived.get(text)))
  functions.close()
  // If it differs, append the step `deriveAnew` to the migrations: older notes still have what was derived before.
  expect(createHash('sha256').update(results).digest('hex').slice(0, 12)).toBe('954c31ab5ff2')
})

test('each foreign key has an index: without one, a row that is deleted reads the whole table that refers to it', async () => {
  await openDatabase(folder).destroy()
  const database = new DatabaseSync(join(folder, 'quenzo.sqlite'))
  const keys = database
    .prepare(
      `SELECT name AS "table", "from" AS "column" FROM sqlite_schema, pragma_foreign_key_list(name) WHERE seq = 0`,
    )
    .all()
  const scans = keys.filter(({ table, column }) => {
    const [step] = database.prepare(`EXPLAIN QUERY PLAN SELECT 1 FROM "${table}" WHERE "${column}" = ?`).all()
    return String(step?.detail).startsWith('SCAN')
  })
  database.close()
  expect(keys).not.toEqual([])
  expect(scans).toEqual([])
})

test('notes stay when a later step has renamed a column that the first version lacked', async () => {
  await openDatabase(folder).destroy()
  const later = new DatabaseSync(join(folder, 'quenzo.sqlite'))
  later.exec(`
    INSERT INTO note VALUES ('a', 'me', 'QUENZ', 1, 0, 0, 0, 0, 0, 1, 1, '{}', NULL, 'Still here');
    ALTER TABLE note RENAME COLUMN shelf TO place;
  `)
  repairFirstLayouts(later)
  expect(later.prepare('SELECT content FROM note').all()).toEqual([{ content: 'Still here' }])
  later.close()
})

test('files from before two steps were rewritten open with their notes', async () => {
  const older = new DatabaseSync(join(folder, 'quenzo.sqlite'))
  addNoteFunctions(older)
  const steps = migrations
    .slice(0, 4)
    .map((sql) =>
      sql
        .replace('pinnedAt INTEGER NOT NULL, unpinnedAt INTEGER', 'pinChangedAt INTEGER')
        .replaceAll('pinnedAt, unpinnedAt', 'pinChangedAt')
        .replace('words INTEGER NOT NULL, ', '')
        .replace('countWords(content), ', ''),
    )
  migrate(older, steps)
  older.exec(`
    INSERT INTO note VALUES ('a', 'me', 'QUENZ', 1, 1, 5, 0, 0, 5, 5, '{}', NULL, 'two words');
    INSERT INTO noteIndex VALUES ('a', 0, 0, 'TWO WORDS');
  `)
  older.close()

  const database = openDatabase(folder)
  const { items } = await listNotes(database, 'me', noteInputs.list.parse({}))
  expect(items).toMatchObject([{ id: 'a', isTop: true, content: 'two words' }])
  expect(await database.selectFrom('noteIndex').select('words').execute()).toEqual([{ words: 2 }])
  await database.destroy()
})

test('older notes are found without accents, and their tags are whole and keep their icons', async () => {
  const older = new DatabaseSync(join(folder, 'quenzo.sqlite'))
  addNoteFunctions(older)
  const step = migrations.findIndex((sql) => sql.includes('tagRows('))
  migrate(older, migrations.slice(0, step))
  const family = '👩\u200D👩\u200D👧'
  older
    .prepare(`INSERT INTO note VALUES ('a', 'me', 'QUENZ', 1, 0, 0, 0, 0, 0, 1, 1, '{}', NULL, ?)`)
    .run(`Résumé #${family}/trips #cafe\u0301`)
  older.exec(`
    INSERT INTO noteIndex VALUES ('a', 0, 0, 1, 'RÉSUMÉ');
    INSERT INTO noteTag VALUES ('me', '👩', 'a', 0), ('me', 'cafe\u0301', 'a', 1);
    INSERT INTO tag VALUES ('1', 'me', '👩', '🏡', 2), ('2', 'me', 'cafe\u0301', '☕', 1);
  `)
  older.close()

  const database = openDatabase(folder)
  expect(await readTagTree(database, 'me')).toMatchObject([
    { path: 'café', icon: '☕' },
    { path: family, icon: '🏡' },
    { path: `${family}/trips` },
  ])
  const { items } = await searchNotes(database, 'me', searchInputs.notes.parse({ query: 'resume' }))
  expect(items).toMatchObject([{ id: 'a', tagPaths: [`${family}/trips`, 'café'] }])
  await database.destroy()
})

test('older tags end where a sentence goes on, and keep what people set on them', async () => {
  const older = new DatabaseSync(join(folder, 'quenzo.sqlite'))
  addNoteFunctions(older)
  const step = migrations.findIndex((sql) => sql.includes('longTag'))
  migrate(older, migrations.slice(0, step))
  const addNote = older.prepare(
    `INSERT INTO note VALUES (?, 'me', 'QUENZ', 1, 0, 0, 0, 0, 0, 1, 1, '{}', NULL, ?)`,
  )
  addNote.run('a', '#كتاب، و #काम।x/घर #tea')
  addNote.run('b', '#كتاب و #خبر')
  older.exec(`
    INSERT INTO noteTag VALUES
      ('me', 'كتاب،', 'a', 0), ('me', 'काम।x/घर', 'a', 1), ('me', 'काम।x', 'a', NULL), ('me', 'tea', 'a', 2),
      ('me', 'كتاب', 'b', 0), ('me', 'خبر', 'b', 1);
    INSERT INTO tag VALUES
      ('unused', 'me', 'काम', '🔧', 9), ('unused too', 'me', 'काम।', NULL, 0),
      ('1', 'me', 'كتاب،', '📕', 5), ('2', 'me', 'كتاب', NULL, 1), ('3', 'me', 'काम।x/घर', '🏠', 2),
      ('4', 'me', 'काम।x', '🔨', 3), ('5', 'me', 'tea', '🍵', 4), ('6', 'me', 'خبر', NULL, 6);
  `)
  older.close()

  const database = openDatabase(folder)
  expect(await readTagTree(database, 'me')).toEqual([
    { id: '2', path: 'كتاب', name: 'كتاب', icon: '📕', sortOrder: 1 },
    { id: '4', path: 'काम', name: 'काम', icon: '🔨', sortOrder: 3 },
    { id: '5', path: 'tea', name: 'tea', icon: '🍵', sortOrder: 4 },
    { id: '6', path: 'خبر', name: 'خبر', icon: null, sortOrder: 6 },
  ])
  const { items } = await listNotes(database, 'me', noteInputs.list.parse({ tagPath: 'كتاب' }))
  expect(items.map(({ id }) => id).toSorted()).toEqual(['a', 'b'])
  await database.destroy()
})
