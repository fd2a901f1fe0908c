interface Submission<Result> {
  /** The composer is free for the next note at once. */
  optimistic: boolean
  submit: () => Promise<Result>
  clear: () => void
  onOptimisticCommit?: () => void
  restore: () => void
}

/** Sends a note. An optimistic composer is cleared before the answer, and gets everything back if that is a refusal. */
export async function submitWithOptimism<Result>(submission: Submission<Result>): Promise<Result> {
  const { optimistic, submit, clear, onOptimisticCommit, restore } = submission
  const answer = submit()
  if (!optimistic) {
    const result = await answer
    clear()
    return result
  }
  clear()
  onOptimisticCommit?.()
  try {
    return await answer
  } catch (error) {
    restore()
    throw error
  }
}
