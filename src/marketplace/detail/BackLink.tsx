import { useTranslation } from '../../texts/useTranslation.ts'
import { PageLink } from '../../ui/controls/PageLink.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

export function BackLink() {
  const { t } = useTranslation()
  return (
    <PageLink to="/apps" className="marketplace-back">
      <Icon icon="arrow-left" width={16} />
      {t('marketplace-back')}
    </PageLink>
  )
}
