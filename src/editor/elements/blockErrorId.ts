/** A short id that ties an error box to its entry in the console: the same failure always gives the same one. */
export function blockErrorId(text: string): string {
  let hash = 2166136261
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619)
  }
  return `EB-${(hash >>> 0).toString(36).toUpperCase()}`
}
