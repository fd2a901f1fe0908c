import './appFailure.css'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { localizeCapability } from '../../contracts/apps/consent/buildConsentText.ts'
import { formatList } from '../../texts/formatList.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ManageButton } from './ManageButton.tsx'

/** Names the optional permissions that an entry needs and the user hasn't granted. */
export function MissingPermissions({ item: { appId, missingCapabilities } }: { item: AppContribution }) {
  const { t, language } = useTranslation()
  const permissions = missingCapabilities.map((capability) => localizeCapability(capability, language).title)
  return (
    <div className="app-failure">
      <p role="alert">{t('app-lacks-permission', { permissions: formatList(permissions) })}</p>
      <ManageButton appId={appId} />
    </div>
  )
}
