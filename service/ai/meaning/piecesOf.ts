import { hash } from 'node:crypto'
import { indexedText, showDays, withoutSigns } from './indexedText.ts'

/** Imported notes can be longer than any that people write, and would leave no room for others. */
const mostPieces = 2000

const sign = '[\\s#>*_`~|-]'
const letter = '[^\\s#>*_`~|-]'
const upTo1000 = `(?<!${sign})${sign}*${letter}(?:${letter}|${sign}+(?!${sign})){0,999}`

/** At most 1,000 characters, up to the end of a word where there is one. Signs in a row count as one. */
const partOfParagraph = new RegExp(`${upTo1000}(?=${sign}|$)|${upTo1000}`, 'gu')
const longestPiece = 1000

interface Piece {
  /** What is indexed. Hashes of it are stored: if it changes, all notes are indexed again, for money. */
  text: string
  /** The same with signs and days, for models that answer: "-200 €" is not "200 €". */
  source: string
}

/** The text of a note in pieces of whole paragraphs. A paragraph that is too long for one is cut. */
export function piecesOf({ title, content }: { title: string | null; content: string }): Piece[] {
  const pieces: Piece[] = []
  for (const paragraph of [title ?? '', ...indexedText(content).split(/\n\s*\n/)]) {
    for (const [part] of paragraph.matchAll(partOfParagraph)) {
      const [text, source] = [withoutSigns(part), showDays(part).trim()]
      const last = pieces.at(-1)
      if (last && last.text.length + text.length < longestPiece) {
        if (text) last.text += `\n${text}`
        last.source += `\n${source}`
      } else if (text) pieces.push({ text, source })
    }
  }
  return [...new Map(pieces.map((piece) => [piece.text, piece])).values()].slice(0, mostPieces)
}

/** Tells whether a piece has changed. */
export const hashOf = (text: string) => hash('sha256', text, 'base64url')
