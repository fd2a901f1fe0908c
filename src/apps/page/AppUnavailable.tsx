import { useQuery } from '@tanstack/react-query'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { AppFailure } from './AppFailure.tsx'
import { ManageButton } from './ManageButton.tsx'

const reasons: Record<string, string> = {
  DISABLED: 'app-is-off',
  FUSED: 'marketplace-status-fused',
  REVOKED: 'app-is-withdrawn',
}

const MissingPermissions = onDemand(async () => (await import('./MissingPermissions.tsx')).MissingPermissions)

/** Shows why an App's entry is not available, for example because the App was disabled or withdrawn. */
export function AppUnavailable({ item }: { item: AppContribution }) {
  const { t } = useTranslation()
  const { appId, missingCapabilities } = item
  const { data, isFetching } = useQuery(
    useApi().appInstallation.summaries.queryOptions({ appIds: [appId] }, { refetchOnMount: 'always' }),
  )
  if (isFetching) return <LoadingIcon size={24} className="h-full w-full" />
  const state = data?.[0]?.state ?? ''
  if (state === 'ENABLED' && missingCapabilities.length > 0) return <MissingPermissions item={item} />
  return (
    <AppFailure text={t(reasons[state] ?? 'operation-failed')}>
      {reasons[state] && <ManageButton appId={appId} />}
    </AppFailure>
  )
}
