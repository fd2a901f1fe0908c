type Change = () => Promise<unknown>

/** The last change of each setting. Also that of a view which was closed meanwhile. */
const last = new Map<string, Promise<unknown>>()

/** The change that follows the one on its way. A newer one takes its place. */
const next = new Map<string, Change>()

/** Runs a change after the one on its way: at once, both would replace the same version, and one be refused. */
export function changeSetting(place: string, change: Change): Promise<unknown> {
  const before = last.get(place) ?? Promise.resolve()
  const isAnyNext = next.has(place)
  next.set(place, change)
  if (isAnyNext) return before
  function run() {
    const newest = next.get(place) ?? change
    next.delete(place)
    return newest()
  }
  const answer = before.then(run, run)
  last.set(place, answer)
  return answer
}

/** Settles once the changes of a setting have arrived or failed. */
export const afterSettingChange = async (place: string) => {
  await last.get(place)?.catch(() => undefined)
}
