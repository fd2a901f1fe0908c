/** Picks a random entry other than the last one. */
export function pickAnother<Entry>(list: readonly Entry[], last?: Entry): Entry {
  const others = list.length > 1 ? list.filter((entry) => entry !== last) : list
  const picked = others[Math.floor(Math.random() * others.length)]
  if (picked === undefined) throw new Error('Nothing to pick from')
  return picked
}
