/**
 * Folds letter case in every script, and what some systems send as two characters, such as "ä". In Turkish, "istanbul"
 * is the lower case of "İSTANBUL".
 */
export const searchable = (text: string) => text.normalize().toUpperCase().replaceAll('İ', 'I')

/** Whether the service's search for the text finds a file or folder of this name. A blank search finds all. */
export const matchesSearch = (name: string, text: string) =>
  searchable(name).includes(searchable(text.trim()))

const withoutAccents = (text: string) => searchable(text.normalize('NFKD').replace(/\p{M}/gu, ''))

/** Whether the texts contain every word of a search, ignoring case and accents. A blank search finds all. */
export function findsAll(search: string, { in: texts }: { in: readonly string[] }): boolean {
  const text = withoutAccents(texts.join(' '))
  return withoutAccents(search)
    .split(/\s+/)
    .every((word) => text.includes(word))
}
