const units = ['B', 'KB', 'MB', 'GB']

/** A size for people, such as "4.88 KB". */
export function formatBytes(bytes: number): string {
  // The logarithm to base 2 is exact at the borders between the units, others are not.
  const unit = Math.min(Math.max(Math.floor(Math.log2(bytes) / 10), 0), units.length - 1)
  return `${Number((bytes / 1024 ** unit).toFixed(2))} ${units[unit]}`
}
