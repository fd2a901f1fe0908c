import type { BlogDomainStatus } from '../../../contracts/publishing/blog.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton } from '../../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { toHostName } from './blogForm.ts'
import type { BlogFormSection } from './useBlogForm.ts'

interface DomainFieldProps extends BlogFormSection {
  status: BlogDomainStatus | undefined
  isVerifying: boolean
  onVerify: () => void
}

export function DomainField({ settings, change, problem, status, isVerifying, onVerify }: DomainFieldProps) {
  const { t } = useTranslation()
  const { customDomain } = settings
  const isConnected = status?.verified && status.domain === customDomain
  return (
    <div className="blog-domain">
      <strong>{t('custom-domain')}</strong>
      <p className="choice-hint">{t('custom-domain-description')}</p>
      <div className="blog-domain-row">
        <TextField
          aria-label={t('domain')}
          placeholder="blog.example.com"
          value={customDomain ?? ''}
          error={problem?.field === 'customDomain' && t(problem.text)}
          autoCapitalize="none"
          spellCheck={false}
          onChange={({ target }) => change({ customDomain: target.value || null })}
        />
        <AsyncButton isLoading={isVerifying} disabled={!customDomain} onClick={onVerify}>
          {t(isConnected ? 'verified' : 'verify-dns')}
        </AsyncButton>
      </div>
      {customDomain && (
        <p className="choice-hint">
          {t('add-cname')} <code>{toHostName(customDomain)}</code> <span className="text-arrow">→</span>{' '}
          <code>{status?.target}</code>
          {isConnected && ` · ${t('connected')}`}
        </p>
      )}
    </div>
  )
}
