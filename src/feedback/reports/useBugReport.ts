import { useState } from 'react'
import { type ApiClient, useApiClient } from '../../transport/api.tsx'

type BugReport = Parameters<ApiClient['bugReport']['create']['mutate']>[0]

/** A report on its way. Not a mutation of the query library: that would load more code before the first note. */
export function useBugReport() {
  const { bugReport } = useApiClient()
  const [status, setStatus] = useState<'writing' | 'sending' | 'failed' | 'sent'>('writing')
  return {
    status,
    /** Forgets how the last report went, unless it is still on its way. */
    reset: () => setStatus((current) => (current === 'sending' ? current : 'writing')),
    /** Returns whether the service has it. */
    async send(report: BugReport): Promise<boolean> {
      setStatus('sending')
      try {
        await bugReport.create.mutate(report)
        setStatus('sent')
        return true
      } catch {
        setStatus('failed')
        return false
      }
    },
  }
}
