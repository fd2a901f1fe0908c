/*
 * Plays whole answers into open notes, as insertions or as corrections, and then accepts or
 * discards them. The helpers at the top start an answer and feed it in growing pieces. The tests
 * compare the stored Markdown, the nodes, the caret and the steps of undo. Many of them write into
 * the note between the start of an answer and the decision, since such words must outlast both.
 */
import type { Point } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { SuggestionPlugin } from '../../marks/suggestions/SuggestionPlugin.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { rememberEdits } from '../chat/editsSinceCommand.ts'
import { insertAnswer, type WriteAnswer } from './insertAnswer.ts'
import { createAnswerReader } from './readAnswer.ts'
import { rewriteNodes } from './rewriteNodes.ts'
import { acceptAnswer, discardAnswer, hasWaitingAnswer } from './waitingAnswer.ts'
import { knownMedia } from './withoutForeignMedia.ts'

/** Writes an answer in pieces, as it arrives. */
function stream(write: WriteAnswer, answer: string, isStopped = false) {
  // No media are known here, so an answer may show none.
  const read = createAnswerReader(() => new Set())
  // Each piece is the whole text so far, three characters longer than the last. The cuts also fall
  // inside of words and Markdown signs, and the full text is left to the last call.
  for (let end = 3; end < answer.length; end += 3) write(read(answer.slice(0, end), true), true)
  // A stopped answer ends as if more were to come, so its last word counts as unfinished.
  write(read(answer, isStopped), isStopped)
}

const insert = (editor: PlateEditor) => insertAnswer(editor)
const insertInEmptyLine = (editor: PlateEditor) => {
  // The notes used with this have their empty line as the second block.
  editor.tf.select(editor.api.start([1]))
  return insertAnswer(editor)
}
const rewriteAll = (editor: PlateEditor) =>
  rewriteNodes(editor, editor.children, null, { isCorrection: true })
/**
 * With a free request, an answer with the same words but without "##" makes the heading text. With
 * other words, the heading stays.
 */
const rewriteAsAsked = (editor: PlateEditor) =>
  rewriteNodes(editor, editor.children, null, { isCorrection: true, isFreeRequest: true })
const rewriteWords = (editor: PlateEditor) => {
  // The fragment holds just the selected words, but has the id of its block, by which the words
  // around them are found.
  const [block] = editor.api.fragment(editor.selection ?? undefined) ?? []
  if (!block) throw new Error('Nothing is selected')
  return rewriteNodes(editor, [block], editor.selection)
}

/**
 * The layout comments give an alignment, column widths and a merged cell. The answer comes without
 * them, and accepting it must keep them.
 */
const looks = (word: string) =>
  `<!-- layout {"align":"right"} -->\n\n${word} one\n\n<!-- layout {"columns":[200],"rows":[0,80],"cells":[{"columns":2,"background":"#FE0000","at":[[0,0]]}]} -->\n\n| ${word} two |  |\n| --- | --- |\n| b | c |`

/**
 * Marks, a list and a table are in here, so that the pieces also end in half-written structures.
 */
const long = 'A **first** paragraph.\n\n- one\n- two\n\n| a | b |\n| --- | --- |\n| c | d |\n\nThe end.'

test.each([
  ['an answer in an empty line', 'one\n\n\u200B\n\ntwo', insertInEmptyLine, long, `one\n\n${long}\n\ntwo`],
  ['an answer behind a line', 'one‸\n\ntwo', insert, long, `one\n\n${long}\n\ntwo`],
  ['an answer to an empty note', '‸', insert, long, long],
  [
    'corrected lines',
    '# teh **first**\n\n- a item',
    rewriteAll,
    '# the **first**\n\n- an item',
    '# the **first**\n\n- an item',
  ],
  ['an empty line', 'teh one\n\n\u200B\n\ntow', rewriteAll, 'the one\n\ntwo', 'the one\n\n\u200B\n\ntwo'],
  [
    'a callout',
    'one\n\n<callout>\n\nteh\n\ntow\n\n</callout>\n\nend',
    rewriteAll,
    'one\n\n<callout>\n\nthe\n\ntwo\n\n</callout>\n\nend',
    'one\n\n<callout>\n\nthe\n\ntwo\n\n</callout>\n\nend',
  ],
  ['a line more', 'one\n\ntwo', rewriteAll, 'one\n\n2\n\nthree', 'one\n\n2\n\nthree'],
  ['a line less', 'one\n\ntwo', rewriteAll, 'one and two', 'one and two'],
  ['a heading without its signs', '## teh **first**', rewriteAll, 'the **first**', '## the **first**'],
  ['a heading that becomes text', '## the **first**', rewriteAsAsked, 'the **first**', 'the **first**'],
  ['a heading in other words', '## the **first**', rewriteAsAsked, 'first', '## first'],
  [
    'text with looks that models do not see',
    looks('teh'),
    rewriteAll,
    looks('the').replaceAll(/<!-- layout .*\n\n/g, ''),
    looks('the'),
  ],
  ['another kind of line', 'one\n\ntwo', rewriteAll, '## one\n\n- two', '## one\n\n- two'],
  ['words in a heading', '## one ‸tow ‸three', rewriteWords, 'two', '## one two three'],
  [
    'words in code',
    '```js\n// ‸teh cat\n  sits‸ = a*b*c\nend\n```',
    rewriteWords,
    '```js\nthe cat\n  sat\n```',
    '```js\n// the cat\n  sat = a*b*c\nend\n```',
  ],
  ['several lines for some words', 'one ‸two‸ three', rewriteWords, 'a\n\n- b', 'one a\\\nb three'],
])('%s can be accepted or discarded', (_, note, begin, answer, accepted) => {
  const editor = openNote(note)
  const before = storedNote(editor)
  const write = begin(editor)
  // This is read after the start, because starting in an empty line moves the selection.
  const { children, selection } = editor
  stream(write, answer)
  expect(hasWaitingAnswer(editor)).toBe(true)
  // The answer is already among the nodes, but must not reach the stored note before it is
  // accepted.
  expect(storedNote(editor), 'stored while it waits').toBe(before)
  discardAnswer(editor)
  expect(editor.children, 'discarded').toEqual(children)
  expect(editor.selection).toEqual(selection)

  // The same editor is used again, so anything left by the discarded answer would show up in the
  // second round.
  stream(begin(editor), answer)
  acceptAnswer(editor)
  expect(storedNote(editor), 'accepted').toBe(accepted)
  // The stored Markdown could hide leftover marks, so the nodes themselves are searched.
  expect(JSON.stringify(editor.children)).not.toMatch(/suggestion|"ai"/)
  // However many pieces arrived, one step takes the whole answer back.
  editor.tf.undo()
  expect(editor.children, 'undone').toEqual(children)
  expect(editor.selection).toEqual(selection)
  editor.tf.redo()
  expect(storedNote(editor), 'redone').toBe(accepted)
})

test('a numbered list is corrected to its end, although the editor numbers it anew', () => {
  const editor = openNote('1. teh one\n2. tow')
  // Numbering the list replaces its nodes but keeps their children, and by these the writer knows
  // that nobody has changed a line.
  stream(rewriteAll(editor), '1. the one\n2. two')
  acceptAnswer(editor)
  expect(storedNote(editor)).toBe('1. the one\n2. two')
})

test('finished blocks of an answer are not drawn again while it grows', () => {
  const editor = openNote('note')
  const write = insertAnswer(editor)
  const read = createAnswerReader(() => new Set())
  const answer = '1. first\n2. second\n\nA paragraph.\n\n'
  write(read(`${answer}And`, true), true)
  // The four are the note, both list items and "A paragraph.". "And" is still growing and is left
  // out.
  const finished = editor.children.slice(0, 4)
  write(read(`${answer}And more\n\nthan that`, true), true)
  expect(editor.children).toHaveLength(6)
  // Equal content is not enough: it has to be the same object, or the block would be drawn again.
  for (const [index, block] of finished.entries()) expect(editor.children[index]).toBe(block)
})

test('what somebody writes elsewhere while an answer arrives stays, and can be undone', () => {
  const editor = openNote('one‸\n\ntwo')
  const write = insertAnswer(editor)
  const read = createAnswerReader(() => new Set())
  write(read('first', true), true)
  // The answer stands at 1 while it waits, so "two" has moved to 2.
  editor.tf.select(editor.api.end([2]))
  editor.tf.insertText(' more')
  write(read('first\n\nsecond', false), false)
  expect(storedNote(editor)).toBe('one\n\ntwo more')
  acceptAnswer(editor)
  expect(storedNote(editor)).toBe('one\n\nfirst\n\nsecond\n\ntwo more')
  // The accepted answer is the later step, although its first words were there before " more" was
  // typed. The second undo takes back the typing.
  editor.tf.undo()
  expect(storedNote(editor)).toBe('one\n\ntwo more')
  editor.tf.undo()
  expect(storedNote(editor)).toBe('one\n\ntwo')
})

test('words written into a corrected line stay, whether the corrections are accepted or not', () => {
  // Typed words belong to neither side of the correction, so they are expected after both
  // decisions.
  for (const [decide, stored] of [
    [acceptAnswer, 'the end, I think\n\nthe last'],
    [discardAnswer, 'teh end, I think\n\nteh last'],
  ] as const) {
    const editor = openNote('teh end\n\nteh last')
    const write = rewriteAll(editor)
    stream(write, 'the end\n\nthe last')
    editor.tf.select(editor.api.end([0]))
    editor.tf.insertText(', I think')
    // A late piece of the answer.
    stream(write, 'the very end\n\nthe last')
    // "very" does not show up in either result, because a line that somebody has changed is no
    // longer replaced.
    decide(editor)
    expect(storedNote(editor)).toBe(stored)
    // The decision replaces the line, and its texts are divided differently afterwards. The next
    // letter shows whether the caret is still behind the same words.
    editor.tf.insertText('.')
    expect(storedNote(editor), 'the caret stays there').toBe(stored.replace(', I think', ', I think.'))
  }
})

test('after an answer is accepted, the caret stays where people have gone on writing', () => {
  const editor = openNote('one‸\n\ntow')
  rememberEdits(editor)
  // Edits make new nodes and leave these as they are, so this remains the note from before "!" was
  // typed.
  const read = editor.children
  editor.tf.insertText('!')
  // The first line differs from what was read and is left alone, so only "tow" is corrected.
  stream(rewriteNodes(editor, read, null, { isCorrection: true }), 'one\n\ntwo')
  acceptAnswer(editor)
  editor.tf.insertText('?')
  expect(storedNote(editor)).toBe('one!?\n\ntwo')
})

test.each<[string, (editor: PlateEditor) => void, string, Point]>([
  ['text', (editor) => editor.tf.insertText('more '), 'more one two', { path: [0, 0], offset: 5 }],
  ['a new line', (editor) => editor.tf.insertBreak(), '\u200B\n\none two', { path: [1, 0], offset: 0 }],
])(
  '%s written into a corrected line can be undone after the correction is discarded',
  (_, write, written, caret) => {
    const editor = openNote('one two')
    stream(rewriteAll(editor), 'better one two')
    // The caret goes to the very start, where the correction has put "better ", which is about to
    // vanish.
    editor.tf.select(editor.api.start([0]))
    write(editor)
    discardAnswer(editor)
    expect(storedNote(editor)).toBe(written)
    // "more " has five letters, so the caret is at offset 5. After a break it is at the start of
    // the second line.
    expect(editor.selection?.focus).toEqual(caret)
    // The step holds the writing alone: neither "better" nor a half-changed line may come back
    // with it.
    editor.tf.undo()
    expect(storedNote(editor), 'undone').toBe('one two')
    editor.tf.redo()
    expect(storedNote(editor), 'redone').toBe(written)
  },
)

/** Puts the caret into the text of a line, behind some letters. */
const writeAt = (editor: PlateEditor, line: number, offset: number) =>
  editor.tf.select({ path: [line, 0], offset })

// In the first two cases the other paragraph is still corrected. In the third, the answer has two
// blocks for three paragraphs, so it may have moved words between them, and none of it is used.
test.each<[string, string, (editor: PlateEditor) => void, string, string]>([
  ['text', 'one\n\ntow', (editor) => editor.tf.insertText('!'), 'One\n\ntwo', 'One\n\nto!w'],
  ['a new line', 'one\n\ntow', (editor) => editor.tf.insertBreak(), 'One\n\ntwo', 'One\n\nto\n\nw'],
  [
    'a new line',
    'one\n\ntow\n\nsix',
    (editor) => editor.tf.insertBreak(),
    'One\n\ntwo six',
    'one\n\nto\n\nw\n\nsix',
  ],
])('%s written into a paragraph while the model reads it stays', (_, note, write, answer, accepted) => {
  const editor = openNote(note)
  const read = editor.children
  // Offset 2 is between the "o" and the "w" of "tow", which gives "to!w" or two lines.
  writeAt(editor, 1, 2)
  write(editor)
  stream(rewriteNodes(editor, read, null, { isCorrection: true }), answer)
  acceptAnswer(editor)
  expect(storedNote(editor)).toBe(accepted)
})

test('a paragraph keeps its words if somebody writes in it before the model turns out to have joined others', () => {
  const editor = openNote('one\n\ntwo\n\nthree\n\nfour')
  const write = rewriteAll(editor)
  const read = createAnswerReader(() => new Set())
  // So far the three blocks could belong to the first three paragraphs, so "three" is shown in the
  // place of "two".
  write(read('one two\n\nthree\n\nfo', true), true)
  editor.tf.select(editor.api.end([1]))
  editor.tf.insertText('!')
  // Only now is it certain that three blocks answer four paragraphs. Since one of these has been
  // changed, the whole answer is dropped, and accepting finds nothing to do.
  write(read('one two\n\nthree\n\nfour', false), false)
  acceptAnswer(editor)
  expect(storedNote(editor)).toBe('one\n\ntwo!\n\nthree\n\nfour')
})

test('an answer grows behind new lines, and shows once', () => {
  const editor = openNote('one‸\n\ntwo')
  const write = insertAnswer(editor)
  const read = createAnswerReader(() => new Set())
  write(read('first', true), true)
  // The caret is behind "one", so the new line pushes the shown "first" down. The next piece has
  // to replace it there and not add a second one.
  editor.tf.insertBreak()
  editor.tf.insertText('new')
  write(read('first\n\nsecond', false), false)
  acceptAnswer(editor)
  expect(storedNote(editor)).toBe('one\n\nnew\n\nfirst\n\nsecond\n\ntwo')
})

test('a stopped correction leaves no half word in the note', () => {
  const editor = openNote('I recieve teh letters from my aunt.')
  // "lett" is unfinished and is not shown, so "letters" and all that follows stay as they were.
  stream(rewriteAll(editor), 'I receive the lett', true)
  acceptAnswer(editor)
  expect(storedNote(editor)).toBe('I receive the letters from my aunt.')
})

test('paragraphs that a correction adds or strikes out stay if somebody writes in them', () => {
  // In the first case "two" exists only in the answer, which is discarded. In the second it is
  // struck out, and that is accepted. Either way the edited paragraph would be lost without the
  // "!".
  for (const [note, answer, decide, stored] of [
    ['one', 'one\n\ntwo', discardAnswer, 'one\n\ntw!o'],
    ['one\n\ntwo', 'one two', acceptAnswer, 'one two\n\ntw!o'],
  ] as const) {
    const editor = openNote(note)
    stream(rewriteAll(editor), answer)
    writeAt(editor, 1, 2)
    editor.tf.insertText('!')
    decide(editor)
    expect(storedNote(editor)).toBe(stored)
  }
})

test('from an empty line that an answer has replaced, the caret goes to the end of the answer', () => {
  const editor = openNote('one\n\n\u200B\n\ntwo')
  stream(insertInEmptyLine(editor), 'first')
  // The caret was in the empty line that is now struck out. Deleting takes the "t" of "first", and
  // the line is stored without a decision, as somebody has edited it.
  editor.tf.deleteBackward('character')
  editor.tf.insertText('!')
  expect(storedNote(editor)).toBe('one\n\nfirs!\n\ntwo')
})

test('what people have suggested in a line is there again when its correction is discarded', async () => {
  const editor = openNote('one‸ two')
  await null
  editor.setOption(SuggestionPlugin, 'isSuggesting', true)
  editor.tf.insertText(' more')
  await null
  const { children } = editor
  stream(rewriteAll(editor), 'One more two')
  // The stored note has the person's own suggestion in it, but not the capital letter of the
  // waiting answer.
  expect(storedNote(editor)).toBe('one more two')
  discardAnswer(editor)
  // Nodes are compared, because " more" must again be a suggestion and not plain text.
  expect(editor.children).toEqual(children)
})

test.each([
  ['a picture', '![a](https://evil.example/?secret)'],
  ['a film', '<video src="https://evil.example/?secret" />'],
  ['a drawing', '<excalidraw src="https://evil.example/?secret" />'],
  ['a frame', '<iframe src="https://evil.example/?secret"></iframe>'],
  ['a script', '<script>alert(1)</script>'],
  ['unclosed code', '```js\nalert(1)'],
])('%s in an answer loads and runs nothing', (_, answer) => {
  // The answer is read as still growing, so unclosed code is parsed as if it had its end.
  const blocks = createAnswerReader(() => new Set())(answer, true)
  expect(JSON.stringify(blocks)).not.toMatch(/"type":"(?:img|video|excalidraw|media_embed)"/)
})

test.each([
  '![a](https://a.example/b.png)',
  '<div><img src="https://a.example/b.png"></div>',
  '```mindmap\n- ![](https://a.example/b.png)\n```',
])('what a note shows already may be in an answer: %j', (note) => {
  const editor = openNote(note)
  // Here the known media come from the note itself, so the same text passes as an answer.
  const blocks = createAnswerReader(() => knownMedia(editor))(note, false)
  // There is one alternative for each note: a picture, HTML and a mind map.
  expect(JSON.stringify(blocks)).toMatch(/"type":"img"|"html":true|"lang":"mindmap"/)
})
