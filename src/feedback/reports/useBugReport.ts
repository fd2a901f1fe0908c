import { useMutation } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'

/** Sends a report. `ReportDialog` shows the error. */
export const useBugReport = () =>
  useMutation(useApi().bugReport.create.mutationOptions({ meta: { isQuiet: true } }))
