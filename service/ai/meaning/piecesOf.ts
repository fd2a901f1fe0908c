import { hash } from 'node:crypto'
import { indexedText } from './indexedText.ts'

/** Imported notes can be longer than any that people write, and would leave no room for others. */
const mostPieces = 2000

/** At most 1,000 characters, up to the end of a word where there is one. */
const partOfParagraph = /\S[\s\S]{0,999}(?=\s|$)|\S[\s\S]{0,999}/gu
const longestPiece = 1000

/**
 * The text of a note without markup, in pieces of whole paragraphs. A paragraph that is too long for one is cut. Their hashes
 * are stored: if the texts change, all pieces of a note are paid for again after its next edit.
 */
export function piecesOf({ title, content }: { title: string | null; content: string }): string[] {
  const pieces: string[] = []
  for (const paragraph of [title ?? '', ...indexedText(content).split(/\n\s*\n/)]) {
    for (const part of plain(paragraph).match(partOfParagraph) ?? []) {
      const last = pieces.at(-1)
      if (last !== undefined && last.length + part.length < longestPiece)
        pieces.splice(-1, 1, `${last}\n${part}`)
      else pieces.push(part)
    }
  }
  return [...new Set(pieces)].slice(0, mostPieces)
}

/** What the index lacks: blanks, and the signs of markup, which may also be a minus. */
export const sign = String.raw`[\s#>*_\`~|-]`
const signs = new RegExp(`${sign}+`, 'g')

const plain = (paragraph: string) => paragraph.replace(signs, ' ').trim()

/** Tells whether a piece has changed. */
export const hashOf = (piece: string) => hash('sha256', piece, 'base64url')
