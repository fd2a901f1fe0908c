import type { AiConnection } from '../../../contracts/ai/models.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { ProviderIcon } from '../../models/ProviderIcon.tsx'

/** The service's own models, which can't be changed or removed. */
export function BuiltInConnection({ name, provider, models }: AiConnection) {
  const { t } = useTranslation()
  return (
    <article className="ai-connection" aria-label={name}>
      <div className="ai-connection-head">
        <span className="ai-mark-tile">
          <ProviderIcon provider={provider} fallbackLabel={name} />
        </span>
        <p>
          <strong>{name}</strong>
          <small data-on>{t('model-count', { count: models.length })}</small>
        </p>
      </div>
    </article>
  )
}
