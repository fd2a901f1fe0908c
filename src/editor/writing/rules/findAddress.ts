import { afterAddress } from '../../../contracts/sentenceMarks.ts'

const address = /^(?:https?:\/\/[^\s/?#]\S*|mailto:[^\s@]+@[^\s@]+|tel:\+?[\d().-]+)$/i

/** Whether a text is the address of a page, a mailbox or a phone. A host on the local network has no dot. */
export const isAddress = (text: string): boolean => address.test(text) && URL.canParse(text)

/** Quotes and brackets, and the words of scripts without spaces. */
const opening = /^(?:[("'[{<]|[^ -~])*/

/** Finds the address in a word, without the brackets, quotes and sentence marks around it. */
export function findAddress(word: string): { from: number; url: string } | undefined {
  const from = opening.exec(word)?.[0].length ?? 0
  const url = withoutPunctuation(word.slice(from))
  return isAddress(url) ? { from, url } : undefined
}

const punctuation = `.,:;!?'"‘’>${afterAddress}`
const brackets: Record<string, string> = { ')': '(', ']': '[', '}': '{' }

/** A closing bracket belongs to the address if it closes one in it, as in "/wiki/Set_(music)". */
function withoutPunctuation(text: string): string {
  const last = text.slice(-1)
  const partner = brackets[last]
  const isOutside = partner
    ? text.split(last).length > text.split(partner).length
    : punctuation.includes(last)
  return last && isOutside ? withoutPunctuation(text.slice(0, -1)) : text
}
