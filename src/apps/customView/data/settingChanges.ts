type Change = () => Promise<unknown>

/** The last change of each setting. Also that of a view which was closed meanwhile. */
const last = new Map<string, { waiting?: Change; answer: Promise<unknown> }>()

/**
 * Runs a change after the one on its way: at once, both would replace the same version, and one be refused. While it waits,
 * a newer one takes its place.
 */
export function changeSetting(place: string, change: Change): Promise<unknown> {
  const before = last.get(place)
  if (before?.waiting) {
    before.waiting = change
    return before.answer
  }
  function run() {
    const newest = next.waiting ?? change
    next.waiting = undefined
    return newest()
  }
  const next: { waiting?: Change; answer: Promise<unknown> } = {
    waiting: change,
    answer: (before?.answer ?? Promise.resolve()).then(run, run),
  }
  last.set(place, next)
  return next.answer
}

/** Settles once the changes of a setting have arrived or failed. */
export const afterSettingChange = async (place: string) => {
  await last.get(place)?.answer.catch(() => undefined)
}
