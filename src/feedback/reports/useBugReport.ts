import { useMutation } from '@tanstack/react-query'
import { useIsMounted } from '../../platform/useIsMounted.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useApi } from '../../transport/api.tsx'

/** Sends a report. `ReportDialog` shows the result. */
export function useBugReport(received: string) {
  const isMounted = useIsMounted()
  return useMutation(
    useApi().bugReport.create.mutationOptions({
      onSuccess() {
        // A phone that was turned meanwhile has another dialog, whose field would empty without a reason.
        if (!isMounted.current) RootStore.Get(ToastPlugin).success(received)
      },
      meta: { isQuiet: true },
    }),
  )
}
