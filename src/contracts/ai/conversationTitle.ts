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
  return startOfText(plain, [...plain].slice(0, length).join('').length)
}
