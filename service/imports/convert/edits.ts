export interface Edit {
  from: number
  to: number
  text: string
}

/** Applies edits in order, and skips those that overlap an earlier one. */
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
