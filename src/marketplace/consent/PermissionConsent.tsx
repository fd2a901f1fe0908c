import { buildConsentText } from '../../contracts/apps/consent/buildConsentText.ts'
import type { ConsentCapabilities } from '../../contracts/apps/consent/consentCapabilities.ts'
import type { KnownPermissions } from '../../contracts/apps/marketplace/installation.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Checkbox } from '../../ui/controls/fields/Checkbox.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import type { ConsentSelection } from './buildTargetConsent.ts'
import { NewBadge, PermissionRow, PermissionText } from './PermissionRow.tsx'

interface PermissionConsentProps extends ConsentCapabilities {
  appName: string
  riskTier: string
  /** The domains that the App declares. */
  networkDomains: readonly string[]
  /** The permissions of the installed release, for an update. Everything else is marked as new. */
  known?: KnownPermissions
  selectedOptional: ConsentSelection['optionalCapabilities']
  selectedDomains: ConsentSelection['networkDomains']
  onChange: (selection: ConsentSelection) => void
}

const toggled = <Item,>(items: readonly Item[], item: Item): Item[] =>
  items.includes(item) ? items.filter((other) => other !== item) : [...items, item]

/** Lists the required permissions, and checkboxes for the optional ones and for domains. */
export function PermissionConsent({
  known,
  selectedOptional: optionalCapabilities,
  selectedDomains: networkDomains,
  onChange,
  ...request
}: PermissionConsentProps) {
  const { t, language } = useTranslation()
  const text = buildConsentText({ ...request, locale: language })
  return (
    <section className="permission-consent" dir={text.direction} aria-label={text.title}>
      {text.warning && (
        <p role="alert" className="consent-warning">
          <Icon icon="solar:shield-warning-linear" width={20} className="flex-none" />
          {text.warning}
        </p>
      )}
      {text.required.length > 0 && (
        <div>
          <h3>{text.requiredHeading}</h3>
          <ul>
            {text.required.map((entry) => (
              <PermissionRow
                key={entry.capability}
                {...entry}
                isNew={known && !known.granted.capabilities.includes(entry.capability)}
              />
            ))}
          </ul>
        </div>
      )}
      {text.optional.length > 0 && (
        <fieldset>
          <legend>{text.optionalHeading}</legend>
          {text.optional.map(({ capability, title, description }) => (
            <Checkbox
              key={capability}
              className="consent-choice"
              checked={optionalCapabilities.includes(capability)}
              onChange={() =>
                onChange({ optionalCapabilities: toggled(optionalCapabilities, capability), networkDomains })
              }
            >
              <PermissionText
                title={title}
                description={description}
                isNew={known && !known.asked.capabilities.includes(capability)}
              />
            </Checkbox>
          ))}
        </fieldset>
      )}
      {text.networkDomains.length > 0 && (
        <fieldset>
          <legend>{t('marketplace-network-domains')}</legend>
          <p className="consent-hint">{t('marketplace-network-domains-description')}</p>
          {text.networkDomains.map((domain) => (
            <Checkbox
              key={domain}
              className="consent-choice"
              checked={networkDomains.includes(domain)}
              onChange={() =>
                onChange({ optionalCapabilities, networkDomains: toggled(networkDomains, domain) })
              }
            >
              <b>
                {domain === '*' ? t('marketplace-network-all-https') : domain}
                {known && !known.asked.networkDomains.includes(domain) && <NewBadge />}
              </b>
            </Checkbox>
          ))}
        </fieldset>
      )}
    </section>
  )
}
