/** Whether each group is the first of its month, by the groups' keys. */
export const monthStarts = (keys: readonly string[]): boolean[] =>
  keys.map((key, index) => key.slice(0, 7) !== keys[index - 1]?.slice(0, 7))

const widthsByDistance = [30, 23, 16]

/** The length of an item's tick in pixels: ticks grow towards the one that somebody points at. */
export function tickWidth(index: number, pointedAt: number | undefined, isMonthStart: boolean): number {
  const distance = pointedAt === undefined ? Number.POSITIVE_INFINITY : Math.abs(index - pointedAt)
  return Math.max(widthsByDistance[distance] ?? 10, isMonthStart ? 16 : 0)
}
