import { expect, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { SuggestionPlugin } from '../marks/suggestions/SuggestionPlugin.ts'
import { openEditor } from '../testEditor.tsx'

/** As browser extensions do: the browser announces no such change. */
const insert = (text: string) => document.execCommand(text ? 'insertText' : 'delete', false, text)

const surface = () => document.querySelector('[data-slate-editor]') as HTMLElement

/** Selects the first words like these that stand in one format. */
function select(words: string) {
  const walker = document.createTreeWalker(surface(), NodeFilter.SHOW_TEXT)
  while (walker.nextNode()) {
    const start = walker.currentNode.nodeValue?.indexOf(words) ?? -1
    if (start < 0) continue
    return getSelection()?.setBaseAndExtent(
      walker.currentNode,
      start,
      walker.currentNode,
      start + words.length,
    )
  }
  throw new Error(`No "${words}"`)
}

function placeCaretBehind(words: string) {
  select(words)
  getSelection()?.collapseToEnd()
}

function correct(wrong: string, right: string) {
  select(wrong)
  insert(right)
}

const changes: [name: string, note: string, change: () => void, changed: string][] = [
  [
    'all mistakes at once, and the caret returns',
    'Teh **cat** #pets [adn](https://x.y) teh dog',
    () => {
      correct('Teh', 'The')
      correct('adn', 'and')
      correct('teh', 'the')
      placeCaretBehind('dog')
    },
    'The **cat** #pets [and](https://x.y) the dog!',
  ],
  ['the same word once more', 'so so', () => [placeCaretBehind('so'), insert(' so')], 'so so! so'],
  [
    'text between a tag and a word',
    '#tag now',
    () => [select(' now'), getSelection()?.collapseToStart(), insert(' or')],
    '#tag or! now',
  ],
  [
    'a line of code',
    '```js\nlet a\n```',
    () => [placeCaretBehind(' a'), insert(' = 1\nlet b')],
    '```js\nlet a = 1\nlet b!\n```',
  ],
  ['all text', 'one\n\n**two**', () => [document.execCommand('selectAll'), insert('new')], 'new!'],
  [
    'formatted text',
    'a word',
    () => document.execCommand('insertHTML', false, ' and <b>more</b><p>lines</p>'),
    'a word and more\n\nlines!',
  ],
  [
    'nothing, since it takes its words back',
    'one',
    () => [insert(' two'), document.execCommand('undo')],
    'one!',
  ],
]

test.for(changes)('an extension inserts %s', async ([, note, change, changed]) => {
  const editor = await openEditor(note)
  change()
  await editor.type('!')
  expect(editor.markdown()).toBe(changed)
  await editor.type('{Control>}zzz{/Control}')
  expect(editor.markdown()).toBe(note)
})

test('an extension inserts lines one after the other, without leaving the page time to render', async () => {
  const editor = await openEditor()
  for (const text of ['one', '\ntwo', '\nthree']) {
    insert(text)
    await undefined
  }
  await editor.type('!')
  expect(editor.markdown()).toBe('one\n\ntwo\n\nthree!')
  await expect.element(editor.surface).toHaveTextContent('onetwothree!')
})

test('lines that are announced as typed text are blocks, too', async () => {
  const editor = await openEditor('- one two')
  select('two')
  await cdp().send('Input.insertText', { text: 'or\ntwo' })
  await editor.type('!')
  expect(editor.markdown()).toBe('- one or\n- two!')
})

test('a correction by an extension is a suggestion while suggestions are made', async () => {
  const editor = await openEditor('one tow three')
  editor.editor.setOption(SuggestionPlugin, 'isSuggesting', true)
  correct('tow', 'two')
  insert(' or')
  await editor.type('!')
  expect(surface().querySelector('del')?.textContent).toBe('ow')
  expect(surface().querySelector('ins')?.textContent).toBe('wo or!')
})

test('an extension inserts text into a long note, and letters typed behind it follow', async () => {
  const note = Array.from({ length: 200 }, (_, line) => `Line ${line}.`).join('\n\n')
  const editor = await openEditor(note)
  await editor.type(' a')
  insert('b')
  await editor.type('c')
  placeCaretBehind('Line 3')
  insert('0')
  await editor.type('1')
  expect(editor.markdown()).toBe(`${note.replace('Line 3.', 'Line 301.')} abc`)
})

test('what a translation of the page writes into the text is not saved', async () => {
  const editor = await openEditor('one\n\ntwo')
  select('one')
  const text = getSelection()?.anchorNode
  if (text) text.nodeValue = 'eins'
  await Promise.resolve()
  placeCaretBehind('two')
  insert(' three')
  await editor.type('!')
  expect(editor.markdown()).toBe('one\n\ntwo three!')
})
