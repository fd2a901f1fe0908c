import './consent.css'
import type { ConsentEntry } from '../../contracts/apps/consent/buildConsentText.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { capabilityIcon } from './capabilityIcon.ts'

/** A required permission. */
export const PermissionRow = ({ capability, direction, ...text }: ConsentEntry & PermissionTextProps) => (
  <li className="permission-row" dir={direction}>
    <Icon icon={capabilityIcon(capability)} width={20} className="permission-icon" />
    <PermissionText {...text} />
  </li>
)

interface PermissionTextProps extends Pick<ConsentEntry, 'title' | 'description'> {
  /** Whether an update asks for it for the first time. */
  isNew?: boolean
}

export const PermissionText = ({ title, description, isNew = false }: PermissionTextProps) => (
  <span className="permission-text">
    <b>
      {title}
      {isNew && <NewBadge />}
    </b>
    <small>{description}</small>
  </span>
)

export function NewBadge() {
  const { t } = useTranslation()
  return (
    <>
      {/* Screen readers would join the words. */}{' '}
      <span className="app-badge" data-kind="update">
        {t('marketplace-permission-new')}
      </span>
    </>
  )
}
