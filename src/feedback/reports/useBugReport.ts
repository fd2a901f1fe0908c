import { useState } from 'react'
import { type ApiClient, useApiClient } from '../../transport/api.tsx'

type BugReport = Parameters<ApiClient['bugReport']['create']['mutate']>[0]

/** A report on its way. Not a mutation of the query library: that would load more code before the first note. */
export function useBugReport() {
  const { bugReport } = useApiClient()
  const [status, setStatus] = useState<'writing' | 'sending' | 'failed' | 'sent'>('writing')
  return {
    status,
    reset: () => setStatus('writing'),
    async send(report: BugReport, onSent: () => void) {
      setStatus('sending')
      try {
        await bugReport.create.mutate(report)
        setStatus('sent')
        onSent()
      } catch {
        setStatus('failed')
      }
    },
  }
}
