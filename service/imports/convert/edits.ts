export interface Edit {
  from: number
  to: number
  text: string
}

/** Applies edits that do not overlap; of two that do, the one that begins first. */
export function applyEdits(text: string, edits: readonly Edit[]): string {
  let result = ''
  let done = 0
  for (const { from, to, text: inserted } of [...edits].sort((a, b) => a.from - b.from || a.to - b.to)) {
    if (from < done) continue
    result += text.slice(done, from) + inserted
    done = to
  }
  return result + text.slice(done)
}
