const entryAnimations = ['handoffIn', 'wink', 'wide', 'arrival'] as const

export type EntryAnimation = (typeof entryAnimations)[number]

/** How the mascot greets people on the next page: never twice in a row alike. `random` is at least 0 and below 1. */
export function pickEntryAnimation(previous: EntryAnimation, random: number): EntryAnimation {
  const others = entryAnimations.filter((name) => name !== previous)
  return others[Math.min(others.length - 1, Math.floor(random * others.length))] ?? previous
}
