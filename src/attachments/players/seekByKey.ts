/** Seconds. */
const step = 5

/** Where a key on a sound's strip leads; undefined for keys that do nothing there. */
export function seekByKey(key: string, currentTime: number, duration: number): number | undefined {
  const place = { Home: 0, End: duration, ArrowLeft: currentTime - step, ArrowRight: currentTime + step }[key]
  return place === undefined ? undefined : Math.min(Math.max(place, 0), duration)
}
