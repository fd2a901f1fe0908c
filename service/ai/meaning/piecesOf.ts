import { hash } from 'node:crypto'
import { visibleMarkdown } from '../../../src/contracts/notes/noteExcerpt.ts'
import { withoutAddresses } from '../../../src/contracts/notes/withoutAddresses.ts'
import { frontMatter } from '../../../src/contracts/transfer/frontMatter.ts'

/** Imported notes can be longer than any that people write, and would leave no room for others. */
const mostPieces = 2000

/** At most 1,000 characters, up to the end of a word where there is one. */
const partOfParagraph = /\S[\s\S]{0,999}(?=\s|$)|\S[\s\S]{0,999}/gu
const longestPiece = 1000

/** The text of a note without markup, in pieces of whole paragraphs. A paragraph that is too long for one is cut. */
export function piecesOf({ title, content }: { title: string | null; content: string }): string[] {
  const text = withoutAddresses(visibleMarkdown(content.replace(frontMatter, '')), ' ')
  const pieces: string[] = []
  for (const paragraph of [title ?? '', ...text.split(/\n\s*\n/)]) {
    for (const part of plain(paragraph).match(partOfParagraph) ?? []) {
      const last = pieces.at(-1)
      if (last !== undefined && last.length + part.length < longestPiece)
        pieces.splice(-1, 1, `${last}\n${part}`)
      else pieces.push(part)
    }
  }
  return [...new Set(pieces)].slice(0, mostPieces)
}

const plain = (paragraph: string) =>
  paragraph
    .replace(/[#>*_`~|-]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()

/** Tells whether a piece has changed. */
export const hashOf = (piece: string) => hash('sha256', piece, 'base64url')
