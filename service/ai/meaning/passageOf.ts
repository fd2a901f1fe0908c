import { indexedText } from './indexedText.ts'
import { hashOf, piecesOf, sign } from './piecesOf.ts'

interface FoundNote {
  note: { title: string | null; content: string }
  textHash: string
}

/** What of a note is most like the search, for models. It may have changed since it was indexed. */
export function passageOf({ note, textHash }: FoundNote): string {
  const pieces = piecesOf(note)
  const piece = pieces.find((text) => hashOf(text) === textHash) ?? pieces[0] ?? ''
  return withSigns(piece, `${note.title ?? ''}\n${indexedText(note.content, true)}`)
}

const signsAndDays = `(?:${sign}|<date [^<>]*>)*`

/** Finds a piece in the text of its note, where "200 €" may be "-200 €". */
function withSigns(piece: string, text: string): string {
  const letters = Array.from(piece.replace(/\s/g, ''), (letter) => letter.replace(/\W/, '\\$&'))
  // Never begins within a run of signs: a search from each would take minutes.
  const written = new RegExp(`(?<!${sign})${['', ...letters, ''].join(signsAndDays)}`)
  return written.exec(text)?.[0].trim() ?? piece
}
