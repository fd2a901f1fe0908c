/*
 * Types random rows of dates, prices, sums and short words into an empty note, character by
 * character, and checks that the text stays as it was typed. It is read back in three ways: from
 * the editor, from the stored note opened again, and from the HTML made of it. When one of them
 * differs, the list of pieces is shortened to a small example with the same kind of fault, which
 * then becomes the message of the failure.
 */
import { NodeApi } from 'platejs'
import { expect, test } from 'vitest'
import { mathPlugins } from '../../markdown/math/mathPlugins.ts'
import { markdownToHtml } from '../../markdown/render/markdownToHtml.ts'
import { random } from '../markdown/roundTrip/random.ts'
import { SuggestionPlugin } from '../marks/suggestions/SuggestionPlugin.ts'
import { openNote, storedNote } from '../testNote.ts'
import { rendered } from './randomEdits.ts'
import { shorten } from './shorten.ts'

/** What people write in minutes and lists of expenses. All of it stays as it is typed. */
const pieces = [
  ...[
    '14. January',
    '3. 2. 2028',
    '1/2028',
    '21/3/2026',
    '31.12.',
    '__.__.2028',
    '10:30-12:00',
    '2027/28',
    '2.',
  ],
  ...[
    '$45',
    '$12.50',
    'US$9',
    '$HOME/bin',
    '12,50 EUR',
    '+ 100',
    '-5',
    '~250',
    '5~6',
    '~',
    '12(c)',
    '100%',
    '5%-6%',
  ],
  ...[
    '3*9,00',
    '2 * 7,50',
    '2*3*4',
    '4*',
    '2^10',
    '10^-3',
    '7 < 12',
    '>5',
    '7 <= 12',
    'x=1',
    '$',
    '_',
    'a_b_c',
    "5'",
  ],
  ...[
    'and',
    'Anna',
    'so,',
    'is',
    '(net)',
    '[1]',
    '<b>',
    '&',
    '&amp;',
    '|',
    '\\',
    'https://x.y/a_b_1',
    'a@b.de',
  ],
]

const seeds = Number(import.meta.env.VITE_SEEDS ?? 20)

test.each(Array.from({ length: seeds }, (_, seed) => seed))(
  'figures stay as they are typed, in the editor, stored and on cards (seed %i)',
  async (seed) => {
    const next = random(seed)
    const written = Array.from({ length: 12 }, () => {
      const piece = pieces[Math.floor(next() * pieces.length)] ?? ''
      return piece + (next() < 0.25 ? '\n' : ' ')
    })
    // Seeds 0, 3, 6 and so on type with suggesting on. It stays so while shortening, or the fault
    // could vanish.
    const find = (some: string[]) => findChange(some, seed % 3 === 0)
    const fault = await find(written)
    const shortest = fault && (await shorten(written, fault, find))
    expect(shortest && `${JSON.stringify(shortest)} ${await find(shortest)}`).toBeUndefined()
  },
)

/**
 * The result starts with `typed`, `opened` or `card` and a colon, which shorten reads as the kind
 * of fault.
 */
async function findChange(written: string[], isSuggesting: boolean): Promise<string | undefined> {
  const editor = openNote('')
  editor.setOption(SuggestionPlugin, 'isSuggesting', isSuggesting)
  for (const key of written.join('')) {
    if (key === '\n') editor.tf.insertBreak()
    else editor.tf.insertText(key)
    await rendered()
  }
  const expected = words(written.join(''))
  const stored = storedNote(editor)
  const page = new DOMParser().parseFromString(markdownToHtml(stored, mathPlugins), 'text/html')
  const shown = { typed: textOf(editor), opened: textOf(openNote(stored)), card: page.body.textContent }
  for (const [where, text] of Object.entries(shown)) {
    if (words(text) !== expected) return `${where}: ${words(text)}\ninstead of\n${expected}\nstored ${stored}`
  }
  return undefined
}

const textOf = (editor: ReturnType<typeof openNote>) =>
  editor.children.map((block) => NodeApi.string(block)).join('\n')
/**
 * Both sides pass through this, so `<=` and `≤` count as equal, and so do a line break and a
 * space: two lines `a` and `b` become `a b`.
 */
const words = (text: string) =>
  text
    .replaceAll('<=', '≤')
    .replace(/[\s\u200B\uFEFF]+/g, ' ')
    .trim()
