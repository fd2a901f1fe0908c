import { expect, test } from 'vitest'
import { draftState } from './draftState.ts'
import { withLaterLines } from './withLaterLines.ts'

const callout = (id: string) => `<callout icon="💡"${id}>\n\nRain\n\n</callout>`

test.each([
  ['is done when the note has its text', 'done', { content: 'one, two', base: 'one' }, 'one, two'],
  ['is continued while the note is as it was', 'current', { content: 'one, two', base: 'one' }, 'one'],
  ['of an older client is continued', 'current', { content: 'one, two' }, 'three'],
  ['is outdated once the note has changed', 'outdated', { content: 'one, two', base: 'one' }, 'one\n\nthree'],
  ['is done if the note goes on from it', 'done', { content: 'one, two', base: 'one' }, 'one, two\n\nthree'],
  [
    'is outdated although its letters occur in the note',
    'outdated',
    { content: 'cat', base: 'dog' },
    'catalog',
  ],
  ['is done without words', 'done', { content: ' \u200B', base: 'one' }, 'one'],
  [
    'that only formats differently is done',
    'done',
    { content: '- one\n- two', base: '* one\n* two' },
    '* one\n* two\n* three',
  ],
  [
    'is current if the note has only got ids',
    'current',
    { content: `${callout(' id="aaaaaaaaaa"')}\n\nSun`, base: callout('') },
    callout(' id="bbbbbbbbbb"'),
  ],
])('a draft %s: %s', (_, state, draft, note) => {
  expect(draftState(draft, note)).toBe(state)
})

test.each([
  ['gets the ticks that its note has got since', '* [ ] one\n* [x] two', '- [ ] one, three\n- [x] two'],
  [
    'gets lines that its note has got',
    '* [ ] one\n* [x] two\n* [ ] five',
    '- [ ] one, three\n- [x] two\n- [ ] five',
  ],
  ['gets what another person rewrote', '* [ ] one\n* [x] four', '- [ ] one, three\n- [x] four'],
  ['waits if both have rewritten one task', '* [ ] zero\n* [ ] two', '- [ ] one, three\n- [ ] two'],
])('a draft %s', (_, note, content) => {
  const draft = { content: '- [ ] one, three\n- [ ] two', base: '* [ ] one\n* [ ] two' }
  expect(withLaterLines(draft, note).content).toBe(content)
})

test.each([
  ['has the new name', 'Bread #food/bakery', 'Bread and butter #food/bakery'],
  ['waits if the note has also got other words', 'Two #food/bakery', 'Bread and butter #shop'],
])('a draft with a tag that was renamed meanwhile %s', (_, note, content) => {
  const draft = { content: 'Bread and butter #shop', base: 'Bread #shop' }
  expect(withLaterLines(draft, note).content).toBe(content)
})

test('a tag that was changed in one of two places is no renamed one', () => {
  const draft = { content: 'One #tea\n\nTwo #tea, mine', base: 'One #tea\n\nTwo #tea' }
  expect(withLaterLines(draft, 'One #coffee\n\nTwo #tea').content).toBe('One #coffee\n\nTwo #tea, mine')
})

test.each([
  ['rewritten', 'one, theirs\n\ntwo, theirs\n\nthree\n\nfour', 'one, mine\n\ntwo, theirs\n\nthree\n\nfour'],
  ['replaced', 'Another\n\ntwo\n\nAnd another', 'one, mine\n\ntwo\n\nAnd another'],
  ['deleted', 'two\n\nthree', 'one, mine\n\ntwo\n\nthree'],
  ['below a new line', 'Another\n\none, theirs\n\nthree', 'Another\n\none, mine\n\nthree'],
])('a draft that people open after a clash holds only in what both have changed: %s', (_, note, merged) => {
  const draft = { content: 'one, mine\n\ntwo\n\nthree', base: 'one\n\ntwo\n\nthree' }
  expect(withLaterLines(draft, note, { holds: true }).content).toBe(merged)
})

const table = (...cells: string[]) =>
  `| Who | Soup |\n| --- | --- |\n${cells.map((cell) => `| ${cell.replace(' ', ' | ')} |`).join('\n')}`

test.each([
  ['has both', table('Ann 4', 'Bob 2'), false, table('Ann 4', 'Bob 3')],
  ['waits if both have changed one cell', table('Ann 1', 'Bob 5'), false, table('Ann 1', 'Bob 3')],
  ['has both in such a cell if people open it', table('Ann 4', 'Bob 5'), true, table('Ann 4', 'Bob 3<br/>5')],
])('a draft with another cell of a table than its note has got %s', (_, note, holds, merged) => {
  const draft = { content: table('Ann 1', 'Bob 3'), base: table('Ann 1', 'Bob 2') }
  const spaces = / +|-+/g
  expect(withLaterLines(draft, note, { holds }).content.replace(spaces, ' ')).toBe(
    merged.replace(spaces, ' '),
  )
})

const rota = (...rows: string[]) =>
  ['Day Who Hours', '--- --- ---', ...rows].map((row) => `| ${row.replaceAll(' ', ' | ')} |`).join('\n')

const [annAndBob, bobAndCid] = [table('Ann 1', 'Bob 2', 'Cid 2'), table('Bob 2', 'Cid 2', 'Dan 3')]

test.each([
  [
    'table, if one was deleted',
    { content: table('Ann 4', 'Bob 2'), base: `${table('Ann 1', 'Bob 2')}\n\n${table('Ann 3', 'Bob 2')}` },
    `${table('Ann 1', 'Bob 9')}\n\n${table('Ann 3', 'Bob 2')}`,
  ],
  ['row, if all have moved', { content: table('Ann 1', 'Bob 9', 'Cid 2'), base: annAndBob }, bobAndCid],
  [
    'row, if those that have moved begin alike',
    { content: rota('Mon Ann 6', 'Mon Bob 8'), base: rota('Mon Ann 8', 'Mon Bob 8') },
    rota('Mon Bobby 8', 'Mon Ann 8'),
  ],
  [
    'row, if there are more that begin alike',
    { content: rota('Mon Ann 6', 'Mon Bob 8', 'Mon Cid 2'), base: rota('Mon Ann 8', 'Mon Bob 8') },
    rota('Mon Ann 8', 'Mon Bob 9'),
  ],
  [
    'row, if both have added one of that name',
    { content: rota('Mon Ann 8', 'Tue Bob 8'), base: rota('Mon Ann 8') },
    rota('Mon Ann 8', 'Tue Cid 2'),
  ],
  [
    'row, if another one that begins alike has taken its place',
    { content: rota('Mon Ann 8', 'Mon Bob 9'), base: rota('Mon Ann 8', 'Mon Bob 8') },
    rota('Mon Ann 8', 'Mon Cid 8'),
  ],
  [
    'column, if two have changed places',
    { content: rota('Mon 5 -'), base: rota('Mon - -') },
    rota('Mon - -').replace('Who | Hours', 'Hours | Who'),
  ],
  [
    'column, if one was added before the names',
    { content: '| | Who | Soup |\n| --- | --- | --- |\n| 1 | Ann | 4 |', base: table('Ann 4') },
    table('Ann 4', 'Bob 2'),
  ],
])('a cell never ends up in another %s. People who open the draft see both tables', (_, draft, note) => {
  expect(withLaterLines(draft, note).content).toBe(draft.content)
  const [changed] = note.split('\n\n')
  const spaces = / +|-+/g
  expect(withLaterLines(draft, note, { holds: true }).content.replace(spaces, ' ')).toBe(
    `${draft.content}\n\n${changed}`.replace(spaces, ' '),
  )
})

test.each([
  [
    'both add a row',
    rota('Mon Ann 6', 'Tue Bob 8', 'Wed Cid 2'),
    rota('Mon Ann 6', 'Tue Bob 9', 'Thu Dan 3'),
    rota('Mon Ann 6', 'Tue Bob 9', 'Thu Dan 3', 'Wed Cid 2'),
  ],
  [
    'one adds a column, the other a row',
    '| Day | Room | Who | Hours |\n| --- | --- | --- | --- |\n| Mon | 1 | Ann | 6 |\n| Tue | 2 | Bob | 8 |',
    rota('Mon Ann 7', 'Thu Dan 3', 'Tue Bob 8'),
    '| Day | Room | Who | Hours |\n| --- | --- | --- | --- |\n| Mon | 1 | Ann | 7 |\n| Thu | | Dan | 3 |\n| Tue | 2 | Bob | 8 |',
  ],
])('when two people change one table, and %s, it has all of that', (_, content, note, merged) => {
  const draft = { content, base: rota('Mon Ann 6', 'Tue Bob 8') }
  const spaces = / +|-+/g
  expect(withLaterLines(draft, note).content.replace(spaces, ' ')).toBe(merged.replace(spaces, ' '))
})

test.each([
  ['goes on, if it has the tick of its note already', 'current', '- [x] one\n- [ ] two, three'],
  [
    'waits, if the task that was ticked since reads otherwise in it',
    'outdated',
    '- [ ] one, three\n- [ ] two',
  ],
])('a draft %s', (_, state, content) => {
  const note = '* [x] one\n* [ ] two'
  const draft = withLaterLines({ content, base: '* [ ] one\n* [ ] two' }, note)
  expect(draftState(draft, note)).toBe(state)
})

test.each([
  ['both add to the end', 'one\n\nthree\n\nfive', 'one\n\nthree\n\nfour', 'one\n\nthree\n\nfour\n\nfive'],
  ['one adds above what the other changes', 'one\n\nfour', 'one\n\ntwo\n\nthree', 'one\n\ntwo\n\nfour'],
  ['one adds amid what the other changes', 'One\n\nThree', 'one\n\ntwo\n\nthree', 'One\n\ntwo\n\nThree'],
  ['one gets no response', 'one\n\nthree\n\n- [ ] a', 'one\n\nthree\n\n- [x] a', 'one\n\nthree\n\n- [x] a'],
  [
    'one gets no response before the other adds',
    'one\n\nthree\n\nfive',
    'one\n\nthree\n\nfour\n\nfive',
    'one\n\nthree\n\nfour\n\nfive',
  ],
  ['one changes nothing', 'one\n\nthree', 'four', 'four'],
  ['one deletes all, which is no draft', '', 'one\n\nthree\n\nfour', ''],
  ['one deletes the last line', 'one', 'one\n\nthree\n\nfour', 'one\n\nfour'],
  ['both put another line in the place of the last one', 'one\n\nfive', 'one\n\nfour', 'one\n\nfour\n\nfive'],
  ['one empties the note', 'one\n\nthree\n\nfive', '', 'five'],
  ['both move one line', 'three\n\none', 'zero\n\nthree\n\none', 'zero\n\nthree\n\none'],
])('when two people write one note, and %s, nothing is lost or doubled', (_, content, note, merged) => {
  expect(withLaterLines({ content, base: 'one\n\nthree' }, note).content).toBe(merged)
})

test.each([
  ['a text below a list', '1. a\n2. b', '1. a\n\ntext', '1. a\n2. b\n\ntext'],
  ['a number', '1. a\n2. b', '1. a\n2. c', '1. a\n2. c\n3. b'],
  ['an item below a nested one', '1. a\n   - b', '1. a\n2. c', '1. a\n   - b\n2. c'],
  [
    'an item of a nested list in which both write',
    '1. a\n   - b\n2. c',
    '1. a\n   - d\n2. e',
    '1. a\n   - d\n   - b\n2. e\n3. c',
  ],
  ['a nested item of a rewritten one', '1. a, b', '1. a\n   - c', '1. a, b\n   - c'],
  ['a nested item of a deleted one', '1. b', '1. a\n   - c', '1. b'],
  [
    'a footnote with the same number',
    '1. a[^1]\n\n[^1]: b',
    '1. a\n2. c[^1]\n\n[^1]: d',
    '1. a[^1]\n\n[^1]: b',
  ],
])('what another person adds becomes no part of other lines: %s', (_, content, note, merged) => {
  expect(withLaterLines({ content, base: '1. a' }, note).content).toBe(merged)
})

test('a task that is ticked in a quotation stays ticked when another person goes on writing', () => {
  const quotation = '> - [ ] one\n> - [ ] two'
  const ticked = quotation.replace('[ ] one', '[x] one')
  const { content } = withLaterLines({ content: ticked, base: quotation }, `${quotation}\n\nthree`)
  expect(content).toBe(`${ticked}\n\nthree`)
})
