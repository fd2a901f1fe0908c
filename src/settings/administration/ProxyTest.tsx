import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import type { ProxyTestResult } from '../../contracts/administration/proxyTest.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { LabelWithTip } from '../../ui/settings/LabelWithTip.tsx'
import { SettingsRow } from '../../ui/settings/SettingsRow.tsx'

const defaultTarget = 'https://www.google.com'

interface ProxyTestProps {
  canTest: boolean
  /** Resolves when the settings are saved. */
  ready: () => Promise<unknown>
}

/** The service fetches a URL through the saved proxy. */
export function ProxyTest({ canTest, ready }: ProxyTestProps) {
  const { t } = useTranslation()
  const api = useApiClient()
  const [url, setUrl] = useState(defaultTarget)
  const test = useMutation({
    async mutationFn() {
      await ready()
      return api.workspace.testProxy.mutate({ url })
    },
    meta: { isQuiet: true },
  })

  return (
    <SettingsRow
      type="col"
      leftContent={
        <LabelWithTip
          content={<span className="font-medium">{t('test-proxy-connection')}</span>}
          toolTipContent={t('test-if-the-proxy-is-working-correctly')}
        />
      }
      rightContent={
        <form
          className="flex flex-col gap-3"
          onSubmit={(event) => {
            event.preventDefault()
            test.mutate()
          }}
        >
          <div className="flex items-center gap-2">
            <TextField
              className="flex-1"
              aria-label={t('proxy-test-address')}
              placeholder={defaultTarget}
              value={url}
              disabled={test.isPending}
              onChange={({ target }) => setUrl(target.value)}
            />
            <AsyncButton type="submit" variant="primary" isLoading={test.isPending} disabled={!canTest}>
              {t('test')}
            </AsyncButton>
          </div>
          <div role="status">
            {test.data && <Result {...test.data} />}
            {test.error && (
              <Result success={false} message="Error testing proxy" error={test.error.message} />
            )}
          </div>
        </form>
      }
    />
  )
}

function Result({ success, message, responseTime = -1, statusCode, error }: ProxyTestResult) {
  const { t } = useTranslation()
  return (
    <div className="proxy-result" data-success={success}>
      <Icon icon={success ? 'tabler:check' : 'tabler:alert-triangle'} width={18} className="shrink-0" />
      <div className="min-w-0">
        <p className="font-medium">{message}</p>
        {responseTime >= 0 && (
          <p>{t('label-and-value', { label: t('response-time'), value: `${responseTime}ms` })}</p>
        )}
        {statusCode !== undefined && (
          <p>{t('label-and-value', { label: t('status-code'), value: statusCode })}</p>
        )}
        {error && <p className="proxy-error">{t('label-and-value', { label: t('error'), value: error })}</p>}
      </div>
    </div>
  )
}
