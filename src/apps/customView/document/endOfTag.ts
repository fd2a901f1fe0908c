/** The position behind a start tag. Attribute values may contain `>`. */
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
