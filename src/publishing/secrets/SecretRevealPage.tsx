import './secret.css'
import { useEffect, useState } from 'react'
import type { SecretSharePayload } from '../../contracts/publishing/secretShare.ts'
import { copyText } from '../../platform/copyText.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../../ui/controls/UiKitProvider.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { type RevealError, revealSecret } from './revealSecret.ts'
import { type SecretTexts, secretTexts } from './secretTexts.ts'

/** Reveals a shared secret on request: each reveal uses up one of its views. */
export function SecretRevealPage() {
  const [texts] = useState(secretTexts)
  /** Empty after its use. */
  const [token, setToken] = useState(() => window.location.hash.slice(1))
  const [viewId] = useState(randomUuid)
  const [payload, setPayload] = useState<SecretSharePayload>()
  const [isBusy, setBusy] = useState(false)
  const [error, setError] = useState<RevealError | 'missing' | undefined>(token ? undefined : 'missing')
  useEffect(takeTokenFromAddress, [])
  // Opening another link in this tab changes only the hash, without a page load.
  useEffect(() => {
    const reload = () => window.location.reload()
    window.addEventListener('hashchange', reload)
    return () => window.removeEventListener('hashchange', reload)
  }, [])

  // The back/forward cache would restore the page with the secret.
  useEffect(() => {
    function forget() {
      setPayload(undefined)
      setToken('')
    }
    window.addEventListener('pagehide', forget)
    return () => window.removeEventListener('pagehide', forget)
  }, [])

  async function reveal() {
    setBusy(true)
    setError(undefined)
    const answer = await revealSecret(token, viewId)
    if (answer !== 'failed') setToken('')
    setBusy(false)
    if (typeof answer === 'string') setError(answer)
    else setPayload(answer)
  }

  const explanation = payload ? 'afterReveal' : token ? 'beforeReveal' : 'afterHiding'
  return (
    <UiKitProvider>
      <ThemeProvider defaultTheme="system">
        <main className="secret-page" dir="ltr">
          <Icon icon="tabler:shield-lock" width={40} />
          <h1 dir="auto">{payload?.title || texts.heading}</h1>
          {error ? <p role="alert">{texts[error]}</p> : <p>{texts[explanation]}</p>}
          {!payload && (!error || error === 'failed') && (
            <AsyncButton
              variant="primary"
              size="lg"
              isLoading={isBusy}
              disabled={!token}
              startContent={<Icon icon="tabler:eye" width={18} />}
              onClick={reveal}
            >
              {texts.reveal}
            </AsyncButton>
          )}
          {payload && (
            <>
              <Secret payload={payload} texts={texts} />
              <Button size="lg" onClick={() => setPayload(undefined)}>
                {texts.hide}
              </Button>
            </>
          )}
        </main>
      </ThemeProvider>
    </UiKitProvider>
  )
}

/** Removes the token from the address bar and the history. */
function takeTokenFromAddress() {
  const { hash, pathname, search } = window.location
  if (hash) window.history.replaceState(window.history.state, '', pathname + search)
}

interface SecretProps {
  payload: SecretSharePayload
  texts: SecretTexts
}

const Secret = ({ payload: { username, password, url, notes }, texts }: SecretProps) => (
  <>
    <SecretField label={texts.username} copyLabel={texts.copyUsername} value={username} />
    <SecretField label={texts.password} copyLabel={texts.copyPassword} value={password} />
    {url && <SecretField label={texts.website} copyLabel={texts.copyWebsite} value={url} />}
    {notes && (
      <section>
        <h2>{texts.notes}</h2>
        <p dir="auto">{notes}</p>
      </section>
    )}
  </>
)

/** Milliseconds for which the check mark is shown. */
const confirmationTime = 1800

interface SecretFieldProps {
  label: string
  copyLabel: string
  value: string
}

function SecretField({ label, copyLabel, value }: SecretFieldProps) {
  const [isCopied, setCopied] = useState(false)
  function copy() {
    if (!copyText(value)) return
    setCopied(true)
    setTimeout(() => setCopied(false), confirmationTime)
  }
  return (
    <section>
      <h2>{label}</h2>
      <div>
        <code>{value}</code>
        <button type="button" className="icon-button" aria-label={copyLabel} title={copyLabel} onClick={copy}>
          <Icon icon={isCopied ? 'tabler:check' : 'tabler:copy'} width={18} />
        </button>
      </div>
    </section>
  )
}
