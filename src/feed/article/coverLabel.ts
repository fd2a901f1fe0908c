/** What a generated cover says: a number of the note's own and the year it was written in. */
export function coverLabel(
  seed: number,
  createdAt: Date | string | number | null | undefined,
): [string, string] {
  const year = createdAt ? new Date(createdAt).getFullYear() : Number.NaN
  const twoDigits = (number: number) => String(number % 100).padStart(2, '0')
  return [twoDigits((seed % 97) + 1), Number.isNaN(year) ? '∞' : twoDigits(year)]
}
