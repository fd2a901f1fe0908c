/** Cuts a text into lines of at most `length` characters: a service's message may be one endless word. */
export function splitTextIntoLines(text: string, length: number): string {
  return text.match(new RegExp(`.{1,${length}}`, 'gu'))?.join('\n') ?? ''
}
