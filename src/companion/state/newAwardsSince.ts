import type { CompanionAward } from '../../contracts/companion/companion.ts'

/** Returns the awards after the last seen one, newest first, or only the newest if none was seen. */
export function newAwardsSince(awards: readonly CompanionAward[], lastSeenId?: string): CompanionAward[] {
  if (lastSeenId === undefined) return awards.slice(0, 1)
  const place = awards.findIndex(({ id }) => id === lastSeenId)
  return place < 0 ? [...awards] : awards.slice(0, place)
}
