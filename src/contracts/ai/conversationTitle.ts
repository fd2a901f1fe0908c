import { startOfText } from '../startOfText.ts'

/** In code points. */
const longest = 24

/** Names a conversation after its first message. Empty if that is nothing but code. */
export function conversationTitle(text: string, length = longest): string {
  const plain = text
    .replace(/```.*?```/gs, ' ')
    .replace(/[#>*_`~[\]()]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    // Without looking behind, a long row of dots would take the square of its length.
    .replace(/(?<![。！？!?.,，；;：:])[。！？!?.,，；;：:]+$/, '')
  // A code point has at most two UTF-16 units. An array of all would hold up everybody for seconds.
  const start = [...plain.slice(0, 2 * length)].slice(0, length).join('')
  return startOfText(plain, start.length)
}
