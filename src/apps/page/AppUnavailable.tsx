import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { AppFailure } from './AppFailure.tsx'

const reasons: Record<string, string> = { DISABLED: 'app-is-off', REVOKED: 'app-is-withdrawn' }

/** Shows why an App is not available, for example because it was disabled or withdrawn. */
export function AppUnavailable({ appId }: { appId: string }) {
  const { t } = useTranslation()
  const { data, isFetching } = useQuery(
    useApi().appInstallation.summaries.queryOptions({ appIds: [appId] }, { refetchOnMount: 'always' }),
  )
  if (isFetching) return <LoadingIcon size={24} className="h-full w-full" />
  return <AppFailure text={t(reasons[data?.[0]?.state ?? ''] ?? 'operation-failed')} />
}
