const twipsOf: Record<string, number> = { px: 15, pt: 20 }

/** A length of a style sheet in twentieths of a point, which Word counts in. 0 for relative ones. */
export function twips(length: string): number {
  const [, number = 0, unit = ''] = /^([\d.]+)(px|pt)$/.exec(length) ?? []
  return Math.round(Number(number) * (twipsOf[unit] ?? 0))
}
