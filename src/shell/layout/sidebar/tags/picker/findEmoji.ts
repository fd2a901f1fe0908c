interface Emoji {
  id: string
  name: string
  keywords: string[]
}

const mostFound = 60

/** The emoji that a word describes: those that begin with it first. */
export function findEmoji<Found extends Emoji>(emoji: readonly Found[], text: string): Found[] {
  const word = text.trim().toLowerCase()
  const isFound = ({ id, name, keywords }: Emoji, matches: (term: string) => boolean) =>
    [id, name.toLowerCase(), ...keywords].some(matches)
  const begin = emoji.filter((one) => isFound(one, (term) => term.startsWith(word)))
  const others = emoji.filter((one) => !begin.includes(one) && isFound(one, (term) => term.includes(word)))
  return [...begin, ...others].slice(0, mostFound)
}
