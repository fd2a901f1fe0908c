/*
 * Checks how a block and its answer become one line of removed, inserted and kept words. Fixed
 * examples compare a short notation of the marks, for finished and for growing answers. Random
 * notes then check the rule behind it: rejecting gives back the block, and accepting gives the
 * answer.
 */
import type { Descendant } from 'platejs'
import { expect, test } from 'vitest'
import { withoutLayouts } from '../../../markdown/text/withoutLayouts.ts'
import type { EditorBlock } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { normalizeBlocks } from '../../document/normalizeBlocks.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { random } from '../../markdown/roundTrip/random.ts'
import { randomNote } from '../../markdown/roundTrip/randomNote.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { resolveBlocks } from '../../marks/suggestions/resolveSuggestions.ts'
import { isRemovedInline } from '../../marks/suggestions/suggestionData.ts'
import { suggestRewrite } from './suggestRewrite.ts'

const userId = 'me'
const parse = (markdown: string) => normalizeBlocks(parseNote(markdown))

const stored = (blocks: Descendant[], decision: 'accept' | 'reject') =>
  serializeMarkdown(resolveBlocks(blocks, () => decision).filter(isBlock))

/** "[old]" is removed, "{new}" is inserted, and "<changed>" has other marks. */
const show = (blocks: EditorBlock[]) =>
  blocks
    .map(({ children }) =>
      children
        .map((text) => {
          // Text without a suggestion is kept text. Removal is asked first, so that what remains
          // is either a change of marks or an insertion.
          if (!('suggestion' in text)) return text.text
          if (isRemovedInline(text)) return `[${text.text}]`
          return JSON.stringify(text).includes('"update"') ? `<${text.text}>` : `{${text.text}}`
        })
        .join(''),
    )
    .join('\n')

test.each([
  ['I has a dog and a cat.', 'I have a dog and a cat.', 'I [has]{have} a dog and a cat.'],
  ['teh cat, and there dog', 'the cat, and their dog', '[teh]{the} cat, and [there]{their} dog'],
  [
    'maybe we meet on Monday',
    'perhaps a call on Friday',
    '[maybe we meet on Monday]{perhaps a call on Friday}',
  ],
  ['我今天去了北京的公园。', '我昨天去了北京的公园。', '我[今天]{昨天}去了北京的公园。'],
  ['a bold word', 'a **bold** word', 'a <bold> word'],
  ['👩‍👩‍👧 good', '👩‍👩‍👧 great', '👩‍👩‍👧 [good]{great}'],
  ['same', 'same', 'same'],
])('marks only the words that change: %s', (note, answer, shown) => {
  // Only the first block of each side is compared, so each example has to be a single line.
  const [[block], [next]] = [parse(note), parse(answer)]
  if (!block || !next) throw new Error('No block')
  expect(show(suggestRewrite(block, next, { userId }))).toBe(shown)
})

test('a growing answer leaves the words that it has not reached or finished', () => {
  const [block] = parse('teh cat sits on teh mat, and it is happy.')
  const shown = ['the cat ', 'the cat sits on the ma', 'the cats sit ups'].map((answer) => {
    const [next] = parse(answer)
    return block && next && show(suggestRewrite(block, next, { userId, isGrowing: true }))
  })
  // In the second piece "ma" may still become "mat", so it is held back and the old word stays. In
  // the third, "ups" is held back in the same way.
  expect(shown).toEqual([
    '[teh]{the} cat sits on teh mat, and it is happy.',
    '[teh]{the} cat sits on [teh]{the} mat, and it is happy.',
    '[teh cat sits]{the cats sit} on teh mat, and it is happy.',
  ])
})

test('a growing answer strikes out nothing up to a later word that it happens to have', () => {
  const [block] = parse('I recieve teh letters from my aunt, who brings the bread.')
  // "the" also stands before "bread". If the new "the" were matched with that one, all words
  // between would be struck out until more arrives.
  const [answer] = parse('I receive the le')
  expect(block && answer && show(suggestRewrite(block, answer, { userId, isGrowing: true }))).toBe(
    'I [recieve teh]{receive the} letters from my aunt, who brings the bread.',
  )
})

/**
 * The empty string deletes a word, and the others bring in marks, links, formulas and text without
 * blanks.
 */
const words = ['new', '**bold**', 'the', '，新', '#tag', '[link](https://x.y)', '$x$', '`code`', '']
const starts = ['# ', '- ', '> ', '1. ', '- [ ] ', '']

/** Changes words of a note, and sometimes what a line is. */
function rewrite(markdown: string, next: () => number): string {
  const pick = (items: string[]) => items[Math.floor(next() * items.length)] ?? ''
  return markdown
    .split('\n')
    .map((line) => (next() < 0.1 ? pick(starts) + line.replace(/^\W+/, '') : line))
    .join('\n')
    .replace(/[\p{L}\p{N}]+/gu, (word) => (next() < 0.25 ? pick([...words, `${word} more`]) : word))
}

/** An item stays one, and a picture keeps its id and a text its place, if the answer doesn't say otherwise. */
const contentOf = (markdown: string) =>
  withoutLayouts(markdown).replace(/^(?:[-*] (?:\[.\] )?|\d+\. )| id="[\w-]+"|^ +/gm, '')

/**
 * VITE_SEEDS sets how many seeds run. Without it they are 0 to 29.
 */
const count = Number(import.meta.env.VITE_SEEDS ?? 30)

test.each(Array.from({ length: count }, (_, seed) => seed))(
  'random rewrites are accepted and rejected to the letter (seed %i)',
  (seed) => {
    const { markdown } = randomNote(seed)
    // The seed of the note also drives its changes, so a failing seed can be run again.
    const after = parse(rewrite(markdown, random(seed)))
    for (const [index, block] of parse(markdown).entries()) {
      const answer = after[index]
      // A rewrite can leave fewer blocks than the note has, and those without a partner are
      // skipped.
      if (!answer) continue
      const shown = suggestRewrite(block, answer, { userId })
      expect(stored(shown, 'reject')).toBe(serializeMarkdown([block]))
      // Accepting is compared more loosely than rejecting: a line whose answer lacks "- " keeps
      // its list style from the old one.
      expect(contentOf(stored(shown, 'accept'))).toBe(contentOf(serializeMarkdown([answer])))
    }
  },
)
