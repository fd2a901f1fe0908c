const entryAnimations = ['handoffIn', 'wink', 'wide', 'arrival'] as const

export type EntryAnimation = (typeof entryAnimations)[number]

/** Picks the mascot's animation for the next page, never the same twice in a row. `random` is in [0, 1). */
export function pickEntryAnimation(previous: EntryAnimation, random: number): EntryAnimation {
  const others = entryAnimations.filter((name) => name !== previous)
  return others[Math.min(others.length - 1, Math.floor(random * others.length))] ?? previous
}
