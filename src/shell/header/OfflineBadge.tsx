import { observer } from 'mobx-react-lite'
import { online } from '../../stores/online.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

/** The frame's one sign that the connection is gone. The region stays, or screen readers would miss the text in it. */
export const OfflineBadge = observer(function OfflineBadge() {
  const { t } = useTranslation()
  return (
    <span role="status" className="shrink-0 font-medium text-sm text-warning">
      {!online.value && (
        <span className="flex items-center gap-2 max-md:ms-2">
          <span className="size-2 animate-pulse rounded-full bg-current" />
          {t('offline-status')}
        </span>
      )}
    </span>
  )
})
