const turns = new Map<string, Promise<unknown>>()

/** Runs the work of one name in turn, over all open tabs where the browser can: else within this page. */
export function runInTurn<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  // Browsers offer locks on secure pages alone.
  if (navigator.locks) return navigator.locks.request(name, work)
  const turn = (turns.get(name) ?? Promise.resolve()).then(work)
  turns.set(
    name,
    turn.catch(() => {}),
  )
  return turn
}
