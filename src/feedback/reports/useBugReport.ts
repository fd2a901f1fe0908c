import { useMutation } from '@tanstack/react-query'
import { useIsMounted } from '../../platform/useIsMounted.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'

/** Sends a report. `ReportDialog` shows the result while it is open. */
export function useBugReport(isOpen: boolean, received: string) {
  const { t } = useTranslation()
  const isMounted = useIsMounted()
  return useMutation(
    useApi().bugReport.create.mutationOptions({
      onSuccess() {
        // A phone that was turned meanwhile has another dialog, whose field would empty without a reason.
        if (!isMounted.current) RootStore.Get(ToastPlugin).success(received)
      },
      onError() {
        if (!isOpen || !isMounted.current) RootStore.Get(ToastPlugin).error(t('send-failed-retry'))
      },
      meta: { isQuiet: true },
    }),
  )
}
