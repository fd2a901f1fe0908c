const longestTitle = 24

/** Names a conversation after its first message. Empty when that holds nothing but code. */
export function conversationTitleFromText(text: string): string {
  const plain = text
    .replace(/```.*?```/gs, ' ')
    .replace(/[#>*_`~[\]()]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/[。！？!?.,，；;：:]+$/, '')
  return [...plain].slice(0, longestTitle).join('')
}
