import { useState } from 'react'
import { handleUnauthorized } from '../../stores/user/handleUnauthorized.ts'

export function Problem({ text }: { text: string | undefined }) {
  return (
    text && (
      <p role="alert" className="text-danger text-sm">
        {text}
      </p>
    )
  )
}

/** Runs a request, with the busy state and the error message for its form. */
export function useAttempt(fallback: string) {
  const [isBusy, setBusy] = useState(false)
  const [problem, setProblem] = useState<string>()
  async function run(attempt: () => Promise<void>) {
    setBusy(true)
    setProblem(undefined)
    try {
      await attempt()
    } catch (error) {
      if (!handleUnauthorized(error)) setProblem(errorMessageOr(error, fallback))
    } finally {
      setBusy(false)
    }
  }
  return { isBusy, problem, run }
}

const errorMessageOr = (error: unknown, fallback: string) =>
  error instanceof Error && error.message ? error.message : fallback
