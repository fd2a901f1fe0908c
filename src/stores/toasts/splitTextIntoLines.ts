/**
 * Breaks a text into lines of at most `length` characters. Only words that would leave a line half empty are split, such
 * as an error message without spaces.
 */
export function splitTextIntoLines(text: string, length: number): string {
  const half = Math.floor(length / 2)
  const line = new RegExp(`\\S.{${half},${length - 1}}(?=\\s|$)|\\S.{0,${length - 1}}`, 'gmu')
  return text.match(line)?.join('\n') ?? ''
}
