type Key = [time: number, value: number]

const smooth = (share: number) => share * share * (3 - 2 * share)

/** Moves from key to key and comes to rest at each; before the first and after the last it is 0. */
export function track(time: number, ...keys: Key[]): number {
  const path: Key[] = [[0, 0], ...keys, [1, 0]]
  const next = path.findIndex(([at]) => at > time)
  const [fromTime, from] = path[next - 1] ?? [0, 0]
  const [toTime, to] = path[next] ?? [1, 0]
  return next < 1 ? 0 : from + (to - from) * smooth((time - fromTime) / (toTime - fromTime))
}

/** Swings to and fro, a little at first and last. */
export const swing = (time: number, times: number) =>
  time > 0 && time < 1 ? Math.sin(time * times * 2 * Math.PI) * Math.sin(time * Math.PI) ** 1.5 : 0

/** 0, then 1 halfway, then 0. */
export const wave = (time: number) => (time > 0 && time < 1 ? (1 - Math.cos(time * 2 * Math.PI)) / 2 : 0)

/** Eyelids that shut for a moment. */
export const blink = (time: number, ...moments: number[]) =>
  moments.reduce((lids, moment) => Math.min(lids, Math.abs(time - moment) / 0.045), 1)
