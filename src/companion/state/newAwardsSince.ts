import type { CompanionAward } from '../../contracts/companion/companion.ts'

/** The awards, newest first, that came after the last one seen. Without one, the newest alone. */
export function newAwardsSince(awards: readonly CompanionAward[], lastSeenId?: string): CompanionAward[] {
  if (lastSeenId === undefined) return awards.slice(0, 1)
  const place = awards.findIndex(({ id }) => id === lastSeenId)
  return place < 0 ? [...awards] : awards.slice(0, place)
}
