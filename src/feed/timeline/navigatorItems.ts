/** Whether a group is the first of its month, by its key and that of the group before it. */
export const isMonthStart = (key: string, before: string | undefined) =>
  key.slice(0, 7) !== before?.slice(0, 7)

const widthsByDistance = [30, 23, 16]

/** The length of an item's tick in pixels: ticks grow towards the one that somebody points at. */
export function tickWidth(index: number, pointedAt: number | undefined, beginsMonth: boolean): number {
  const distance = pointedAt === undefined ? Number.POSITIVE_INFINITY : Math.abs(index - pointedAt)
  return Math.max(widthsByDistance[distance] ?? 10, beginsMonth ? 16 : 0)
}
