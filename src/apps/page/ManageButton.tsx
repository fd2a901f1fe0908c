import { useTranslation } from '../../texts/useTranslation.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

/** Leads to the App's page in the marketplace, where users grant permissions and take their data out. */
export function ManageButton({ appId }: { appId: string }) {
  const { t } = useTranslation()
  const navigate = usePageNavigate()
  return (
    <Button onClick={() => void navigate(`/apps/${encodeURIComponent(appId)}`)}>
      {t('marketplace-action-manage')}
    </Button>
  )
}
