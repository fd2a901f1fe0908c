/** Returns the position after a start tag. Handles `>` in attribute values. */
export function endOfTag(html: string, from: number): number | undefined {
  let quote = ''
  for (let index = from; index < html.length; index++) {
    const character = html.charAt(index)
    if (quote) quote = character === quote ? '' : quote
    else if (character === '"' || character === "'") quote = character
    else if (character === '>') return index + 1
  }
  return undefined
}
