import type { AiUsageReport } from '../../contracts/ai/models.ts'
import { formatMonth } from '../../texts/dates/formatMonth.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'
import { formatModelName } from '../models/modelNames.ts'
import { formatTokenCount } from './formatTokenCount.ts'

const longestBreakdown = 8

/** The usage of the user's models in this month. */
export function AiUsageSummary({ usage }: { usage: AiUsageReport | undefined }) {
  const { t } = useTranslation()
  if (!usage) return null
  const rows = usage.breakdown.slice(0, longestBreakdown)
  return (
    <SettingsSection title={t('ai-usage-this-month')} description={t('ai-usage-privacy')}>
      <dl className="ai-usage-totals">
        <div>
          <dt>{t('total-tokens')}</dt>
          <dd>{formatTokenCount(usage.tokens)}</dd>
        </div>
        <div>
          <dt>{t('requests')}</dt>
          <dd>{usage.requests}</dd>
        </div>
        <div>
          <dt>{t('period')}</dt>
          <dd>{formatMonth(usage.period)}</dd>
        </div>
      </dl>
      {rows.length > 0 && (
        <ul className="ai-usage-rows">
          {rows.map(({ provider, model, feature, tokens }) => (
            <li key={`${provider} ${model} ${feature}`}>
              <span>
                {formatModelName(model)}
                <small>{t(`ai-feature-${feature}`, { defaultValue: feature })}</small>
              </span>
              {formatTokenCount(tokens)}
            </li>
          ))}
        </ul>
      )}
    </SettingsSection>
  )
}
