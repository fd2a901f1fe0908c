import './consent.css'
import type { ConsentEntry } from '../../contracts/apps/consent/buildConsentText.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { capabilityIcon } from './capabilityIcon.ts'

/** A required permission. */
export const PermissionRow = ({ capability, title, description, direction }: ConsentEntry) => (
  <li className="permission-row" dir={direction}>
    <Icon icon={capabilityIcon(capability)} width={20} className="permission-icon" />
    <PermissionText title={title} description={description} />
  </li>
)

export const PermissionText = ({ title, description }: Pick<ConsentEntry, 'title' | 'description'>) => (
  <span className="permission-text">
    <b>{title}</b>
    <small>{description}</small>
  </span>
)
