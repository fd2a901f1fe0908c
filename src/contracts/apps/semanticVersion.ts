interface SemanticVersion {
  major: number
  minor: number
  patch: number
  prerelease: string[]
}

const number = '(0|[1-9]\\d*)'
const identifiers = '([\\dA-Za-z-]+(?:\\.[\\dA-Za-z-]+)*)'

export const semanticVersionPattern = new RegExp(
  `^${number}\\.${number}\\.${number}(?:-${identifiers})?(?:\\+${identifiers})?$`,
)

export function parseSemanticVersion(text: string): SemanticVersion {
  const match = semanticVersionPattern.exec(text)
  if (!match) throw new Error(`Invalid semantic version: ${text}`)
  const [, major, minor, patch, prerelease] = match
  return {
    major: Number(major),
    minor: Number(minor),
    patch: Number(patch),
    prerelease: prerelease?.split('.') ?? [],
  }
}

const isNumber = (identifier: string) => /^\d+$/.test(identifier)

function compareIdentifiers(a: string, b: string): number {
  if (isNumber(a) && isNumber(b)) return Number(a) - Number(b)
  if (isNumber(a) !== isNumber(b)) return isNumber(a) ? -1 : 1
  if (a === b) return 0
  return a < b ? -1 : 1
}

function comparePrereleases(a: readonly string[], b: readonly string[]): number {
  // A release comes after its own previews.
  if (a.length === 0 || b.length === 0) return b.length - a.length
  const differences = a
    .slice(0, b.length)
    .map((identifier, index) => compareIdentifiers(identifier, b[index] ?? ''))
  return differences.find((difference) => difference !== 0) ?? a.length - b.length
}

export function compareSemanticVersions(first: string, second: string): -1 | 0 | 1 {
  const [a, b] = [parseSemanticVersion(first), parseSemanticVersion(second)]
  const difference =
    a.major - b.major ||
    a.minor - b.minor ||
    a.patch - b.patch ||
    comparePrereleases(a.prerelease, b.prerelease)
  if (difference === 0) return 0
  return difference < 0 ? -1 : 1
}

export const isVersionAtLeast = (version: string, least: string) =>
  compareSemanticVersions(version, least) >= 0
