import { compareVersions } from '../versions.ts'
import type { ProductRelease } from './productReleases.ts'

const versions = (first: number, last = first) =>
  Array.from({ length: last - first + 1 }, (_, index) => `1.0.${first + index}`)

/** Older versions stay under the dates on which they were announced together. */
export const releaseDates: ReadonlyMap<string, string> = new Map(
  Object.entries({
    '2026-09-06': versions(85, 91),
    '2026-08-29': versions(78, 84),
    '2026-08-23': versions(71, 77),
    '2026-08-15': versions(64, 70),
    '2026-08-09': versions(57, 63),
    '2026-08-01': versions(51, 56),
    '2026-07-26': versions(44, 50),
    '2026-07-18': [...versions(35), ...versions(38, 43)],
    '2026-07-12': [...versions(27, 31), ...versions(33, 34)],
    '2026-07-04': versions(20, 26),
    '2026-06-28': versions(13, 19),
    '2026-06-20': [...versions(2, 4), ...versions(8), ...versions(10), ...versions(12)],
    '2026-06-14': versions(1),
  }).flatMap(([date, group]) => group.map((version) => [version, date] as const)),
)

interface ReleaseGroup {
  /** "2026-09-06" */
  date: string
  releases: ProductRelease[]
}

/** The last Sunday before the day, which for a Sunday is the one a week earlier. */
function sundayBefore(day: string): string {
  const date = new Date(`${day}T00:00:00Z`)
  date.setUTCDate(date.getUTCDate() - (date.getUTCDay() || 7))
  return date.toISOString().slice(0, 10)
}

/** Groups and their releases, newest first. */
export function groupReleasesByWeek(
  releases: readonly ProductRelease[],
  dates: ReadonlyMap<string, string> = releaseDates,
): ReleaseGroup[] {
  const groups = Map.groupBy(releases, ({ version, date }) => dates.get(version) ?? sundayBefore(date))
  return [...groups]
    .sort(([one], [other]) => (one < other ? 1 : -1))
    .map(([date, group]) => ({
      date,
      releases: group.sort((one, other) => compareVersions(other.version, one.version)),
    }))
}
