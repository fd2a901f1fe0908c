import { useTranslation } from '../../../texts/useTranslation.ts'
import { Icon } from '../../icons/Icon.tsx'
import { LoadingIcon } from '../LoadingIcon.tsx'
import type { Pull } from './usePullToRefresh.ts'

/** The band above a list that is being pulled down: what letting go will do. */
export function PullIndicator({ distance, state, threshold }: Pull & { threshold: number }) {
  const { t } = useTranslation()
  const progress = Math.min(distance / threshold, 1)
  const isRefreshing = state === 'refreshing'
  const ready = progress === 1 ? 'common.releaseToRefresh' : 'common.pullToRefresh'
  return (
    <div
      role="status"
      className="scroll-area-pull"
      data-ready={progress === 1 || undefined}
      style={{ height: distance, marginTop: -distance, opacity: Math.max(progress * 0.8, 0.3) }}
    >
      {isRefreshing ? (
        <LoadingIcon size={16} />
      ) : (
        <span style={{ opacity: progress, rotate: `${progress * 180}deg` }}>
          <Icon icon="tabler:arrow-up" width={16} />
        </span>
      )}
      <span style={{ opacity: Math.max(progress, 0.6) }}>
        {t(isRefreshing ? 'common.refreshing' : ready)}
      </span>
    </div>
  )
}
