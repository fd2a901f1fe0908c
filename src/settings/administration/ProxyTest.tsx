import { useState } from 'react'
import type { ProxyTestResult } from '../../contracts/administration/proxyTest.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { LabelWithTip } from '../../ui/settings/LabelWithTip.tsx'
import { SettingsRow } from '../../ui/settings/SettingsRow.tsx'

/** A page that is reachable from everywhere but where a proxy is needed. */
const defaultTarget = 'https://www.google.com'

interface ProxyTestProps {
  canTest: boolean
  /** Resolves when the settings under test are stored. */
  ready: () => Promise<unknown>
}

/** Has the service open an address through the stored proxy. */
export function ProxyTest({ canTest, ready }: ProxyTestProps) {
  const { t } = useTranslation()
  const api = useApiClient()
  const [url, setUrl] = useState(defaultTarget)
  const [isTesting, setTesting] = useState(false)
  const [result, setResult] = useState<ProxyTestResult>()

  async function test() {
    setTesting(true)
    setResult(undefined)
    await ready()
    const answer = await api.workspace.testProxy
      .mutate({ url })
      .catch((error) => ({ success: false, message: 'Error testing proxy', error: errorMessage(error) }))
    setResult(answer)
    setTesting(false)
  }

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
            void test()
          }}
        >
          <div className="flex items-center gap-2">
            <TextField
              className="flex-1"
              aria-label={t('proxy-test-address')}
              placeholder={defaultTarget}
              value={url}
              disabled={isTesting}
              onChange={({ target }) => setUrl(target.value)}
            />
            <AsyncButton type="submit" variant="primary" isLoading={isTesting} disabled={!canTest}>
              {t('test')}
            </AsyncButton>
          </div>
          <div role="status">{result && <Result {...result} />}</div>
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
        {responseTime >= 0 && <p>{`${t('response-time')}: ${responseTime}ms`}</p>}
        {statusCode !== undefined && <p>{`${t('status-code')}: ${statusCode}`}</p>}
        {error && <p className="proxy-error">{`${t('error')}: ${error}`}</p>}
      </div>
    </div>
  )
}
