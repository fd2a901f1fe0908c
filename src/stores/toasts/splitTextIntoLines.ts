/**
 * Cuts a text into lines of at most `length` characters: a service's message may be one endless word. Other words
 * stay whole, unless that would leave a line half empty.
 */
export function splitTextIntoLines(text: string, length: number): string {
  const half = Math.floor(length / 2)
  const line = new RegExp(`\\S.{${half},${length - 1}}(?=\\s|$)|\\S.{0,${length - 1}}`, 'gmu')
  return text.match(line)?.join('\n') ?? ''
}
