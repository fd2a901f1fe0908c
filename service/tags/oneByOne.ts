const latest = new Map<string, Promise<unknown>>()

/** Lets the changes of an account's tags wait for each other: each takes several transactions. */
export async function oneByOne(ownerId: string, change: () => Promise<void>): Promise<void> {
  const mine = (latest.get(ownerId) ?? Promise.resolve()).then(change, change)
  latest.set(ownerId, mine)
  try {
    await mine
  } finally {
    if (latest.get(ownerId) === mine) latest.delete(ownerId)
  }
}
