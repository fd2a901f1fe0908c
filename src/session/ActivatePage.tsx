import './activate.css'
import type { ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import { isForInputMethod } from '../platform/inputMethod.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { AsyncButton, Button } from '../ui/controls/buttons/Button.tsx'
import { Checkbox } from '../ui/controls/fields/Checkbox.tsx'
import { TextField } from '../ui/controls/fields/TextField.tsx'
import { LoadingIcon } from '../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../ui/icons/Icon.tsx'
import { useDeviceApproval } from './useDeviceApproval.ts'

/** Further scopes have a key as their icon. */
const scopeIcons = new Map([
  ['agent:runtime', 'hugeicons:ai-programming'],
  ['note:read', 'hugeicons:note-01'],
  ['note:write', 'hugeicons:note-edit'],
])

/** Lets the user approve a device that asks for access to their notes. */
export function ActivatePage() {
  const [parameters] = useSearchParams()
  const approval = useDeviceApproval(parameters.get('code') ?? '')
  return (
    <main className="activate">
      <div className="activate-card">
        <Content approval={approval} />
      </div>
    </main>
  )
}

function Content({ approval }: { approval: ReturnType<typeof useDeviceApproval> }) {
  const { t } = useTranslation()
  switch (approval.state) {
    case 'loading':
      return (
        <p role="status" className="activate-message">
          <LoadingIcon size={28} />
          {t('loading')}
        </p>
      )
    case 'enter-code':
      return <EnterCode approval={approval} />
    case 'consent':
      return <Consent approval={approval} />
    case 'approved':
      return (
        <Outcome icon="hugeicons:checkmark-circle-02" look="text-success" title="activate-approved-title">
          {t('activate-approved-desc')}
        </Outcome>
      )
    case 'denied':
      return (
        <Outcome icon="hugeicons:cancel-circle" look="text-muted" title="activate-denied-title">
          {t('activate-denied-desc')}
        </Outcome>
      )
    case 'not-found':
      return (
        <Outcome icon="hugeicons:alert-02" look="text-warning" title="activate-title">
          {t('activate-not-found')}
          <Button variant="primary" onClick={approval.enterAnother}>
            {t('activate-continue')}
          </Button>
        </Outcome>
      )
    case 'error':
      return (
        <Outcome icon="hugeicons:alert-02" look="text-danger" title="activate-title">
          {approval.error}
          <Button variant="primary" onClick={approval.enterAnother}>
            {t('activate-continue')}
          </Button>
        </Outcome>
      )
  }
}

interface OutcomeProps {
  icon: string
  look: string
  /** A translation key. */
  title: string
  children: ReactNode
}

function Outcome({ icon, look, title, children }: OutcomeProps) {
  const { t } = useTranslation()
  return (
    <div role="status" className="activate-message">
      <Icon icon={icon} width={40} className={look} />
      <h1>{t(title)}</h1>
      {children}
    </div>
  )
}

function Title() {
  const { t } = useTranslation()
  return (
    <h1 className="flex items-center gap-2">
      <Icon icon="hugeicons:shield-key" width={24} className="text-primary-text" />
      {t('activate-title')}
    </h1>
  )
}

function EnterCode({ approval }: { approval: ReturnType<typeof useDeviceApproval> }) {
  const { t } = useTranslation()
  return (
    <>
      <Title />
      <TextField
        autoFocus
        className="activate-code"
        label={t('activate-code-label')}
        placeholder="WXYZ-1234"
        autoComplete="off"
        spellCheck={false}
        value={approval.typed}
        onChange={({ target }) => approval.type(target.value)}
        onKeyDown={({ key, nativeEvent }) => {
          if (key === 'Enter' && !isForInputMethod(nativeEvent)) approval.lookUpTyped()
        }}
      />
      <Button variant="primary" disabled={!approval.typed.trim()} onClick={approval.lookUpTyped}>
        {t('activate-continue')}
      </Button>
    </>
  )
}

const scopeText = (scope: string) => `activate-scope-${scope.replace(':', '-')}`

function Consent({ approval }: { approval: ReturnType<typeof useDeviceApproval> }) {
  const { t } = useTranslation()
  const { code, info, selected, busy, error } = approval
  const client = info.clientName.trim() || t('activate-unknown-client')
  return (
    <>
      <Title />
      <p>{t('activate-wants-access', { client })}</p>
      <div className="activate-check">
        <strong>{code}</strong>
        {t('activate-own-code-only')}
      </div>
      <h2 className="font-semibold">{t('activate-scopes-title')}</h2>
      <div className="activate-scopes">
        {info.requestedScopes.map((scope) => (
          <Checkbox key={scope} checked={selected.has(scope)} onChange={() => approval.toggle(scope)}>
            <Icon icon={scopeIcons.get(scope) ?? 'hugeicons:key-01'} width={22} className="shrink-0" />
            <span>
              <span className="block font-medium">{t(scopeText(scope))}</span>
              <span className="block text-muted text-xs">{t(`${scopeText(scope)}-desc`)}</span>
            </span>
          </Checkbox>
        ))}
      </div>
      {selected.size === 0 && <p className="text-sm text-warning">{t('activate-nothing-selected')}</p>}
      {error && (
        <p role="alert" className="text-danger text-sm">
          {error}
        </p>
      )}
      <div className="flex flex-wrap justify-end gap-2">
        <AsyncButton isLoading={busy === 'deny'} disabled={busy !== undefined} onClick={approval.deny}>
          {t('activate-deny')}
        </AsyncButton>
        <AsyncButton
          variant="primary"
          isLoading={busy === 'approve'}
          disabled={busy !== undefined || selected.size === 0}
          onClick={approval.approve}
        >
          {t('activate-approve')}
        </AsyncButton>
      </div>
    </>
  )
}
