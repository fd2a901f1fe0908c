import type { ReactNode } from 'react'
import { buildConsentText } from '../../contracts/apps/consent/buildConsentText.ts'
import { consentCapabilitiesFor } from '../../contracts/apps/consent/consentCapabilities.ts'
import type { MarketplaceAppDetail } from '../../contracts/apps/marketplace/marketplace.ts'
import { formatList } from '../../texts/formatList.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { PermissionRow, PermissionText } from '../consent/PermissionRow.tsx'
import { MarkdownDescription } from './MarkdownDescription.tsx'

/** An App's description, required permissions and source. */
export function AppDetails({ detail }: { detail: MarketplaceAppDetail }) {
  const { t, language } = useTranslation()
  const { manifest, source } = detail
  const { required, requiredHeading, networkDomains } = buildConsentText({
    locale: language,
    appName: detail.name,
    ...consentCapabilitiesFor(manifest, 'web'),
    networkDomains: manifest.network.domains,
    riskTier: detail.riskTier,
  })
  const domains = networkDomains.map((domain) =>
    domain === '*' ? t('marketplace-network-all-https') : domain,
  )
  return (
    <div id="marketplace-details" className="app-details">
      <section>
        <h2>{t('marketplace-about')}</h2>
        <MarkdownDescription content={detail.description} direction={detail.direction} />
        {required.length > 0 && (
          <>
            <h2>{requiredHeading}</h2>
            <ul>
              {required.map((entry) => (
                <PermissionRow key={entry.capability} {...entry} />
              ))}
              {domains.length > 0 && (
                <li className="permission-row">
                  <Icon icon="world" width={20} className="permission-icon" />
                  <PermissionText
                    title={t('marketplace-network-domains')}
                    description={formatList(domains)}
                  />
                </li>
              )}
            </ul>
          </>
        )}
      </section>
      <aside>
        <h2>{t('marketplace-details')}</h2>
        <dl>
          <Fact label={t('marketplace-supported-platforms')}>
            {detail.targets.map((target) => t(`marketplace-platform-${target}`)).join(' · ')}
          </Fact>
          <Fact label={t('marketplace-version-history')}>v{detail.version}</Fact>
          <Fact label="License">{source.license}</Fact>
          {source.repository && (
            <Fact label={t('marketplace-source')}>
              <a href={source.repository} target="_blank" rel="noreferrer">
                {source.repository}
              </a>
            </Fact>
          )}
        </dl>
      </aside>
    </div>
  )
}

const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div>
    <dt>{label}</dt>
    <dd>{children}</dd>
  </div>
)
