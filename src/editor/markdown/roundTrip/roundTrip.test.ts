import { expect, test } from 'vitest'
import { prepareMarkdownForEditor } from '../../../markdown/text/unlinkedAutolinks.ts'
import { parseMarkdown } from '../parse/parseMarkdown.ts'
import { splitMarkdown } from '../parse/splitMarkdown.ts'
import { parseNote } from '../parseNote.ts'
import { serializeMarkdown } from '../serialize/serializeMarkdown.ts'
import { corpus } from './corpus.ts'
import { findLoss } from './findLoss.ts'

const save = (markdown: string) => serializeMarkdown(parseNote(markdown))

test.each(corpus)('saves %s, and leaves it alone from then on', (_, written, saved = written) => {
  expect(save(written)).toBe(saved)
  expect(save(saved)).toBe(saved)
})

// The long search that README.md names looks at many more.
test('no word of a random note is lost, and no second save changes it', () => {
  const seeds = Array.from({ length: 100 }, (_, index) => index + 1)
  expect(seeds.map(findLoss).filter((loss) => loss)).toEqual([])
})

test('a note parsed in parts is the same as in one piece', () => {
  const text = prepareMarkdownForEditor(corpus.map(([, written]) => written).join('\n\nText\n\n'))
  const { parts, definitions } = splitMarkdown(text, { first: 100, next: 50 })
  expect(parts.length).toBeGreaterThan(20)
  expect(parts.join('')).toBe(text)
  expect(parts.flatMap((part) => parseMarkdown(part, { definitions }))).toEqual(parseMarkdown(text))
})
