interface Emoji {
  id: string
  name: string
  keywords: string[]
}

const maxResults = 60

/** Searches names and keywords: exact names first, then prefixes, then other matches. */
export function findEmoji<Found extends Emoji>(emoji: readonly Found[], text: string): Found[] {
  const word = text.trim().toLowerCase()
  const isFound = ({ id, name, keywords }: Emoji, matches: (term: string) => boolean) =>
    [id, name.toLowerCase(), ...keywords].some(matches)
  const named = emoji.filter(({ id, name }) => id === word || name.toLowerCase() === word)
  const begin = emoji.filter((one) => isFound(one, (term) => term.startsWith(word)))
  const others = emoji.filter((one) => !begin.includes(one) && isFound(one, (term) => term.includes(word)))
  return [...new Set([...named, ...begin, ...others])].slice(0, maxResults)
}
