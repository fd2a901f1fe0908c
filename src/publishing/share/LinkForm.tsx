import './share.css'
import { type ReactNode, useState } from 'react'
import { CopyButton } from '../../markdown/CopyButton.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { CodeField, codeLength } from '../../ui/controls/fields/CodeField.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { LinkEnd } from './LinkEnd.tsx'
import { generateSharePassword, type LinkSettings } from './linkSettings.ts'

interface LinkFormProps {
  initialSettings: LinkSettings
  /** Set if a link exists. */
  initialUrl?: string
  /** Published on the blog, so expiry and password are disabled. */
  isPublic?: boolean
  /** Further settings, above the password. */
  children?: ReactNode
  /** Creates or changes the link. Resolves to its URL, or to undefined after a failure. */
  onShare: (settings: LinkSettings) => Promise<string | undefined>
  onWithdraw: () => Promise<unknown>
}

/** Form for a share link with optional expiry and password. */
export function LinkForm({
  initialSettings,
  initialUrl = '',
  isPublic = false,
  children,
  onShare,
  onWithdraw,
}: LinkFormProps) {
  const { t } = useTranslation()
  const [settings, setSettings] = useState(initialSettings)
  const [url, setUrl] = useState(initialUrl)
  const [busy, setBusy] = useState<'create' | 'cancel'>()
  const change = (next: Partial<LinkSettings>) => setSettings({ ...settings, ...next })

  async function share() {
    setBusy('create')
    const shared = await onShare(settings)
    setBusy(undefined)
    if (shared) setUrl(shared)
  }
  async function withdraw() {
    setBusy('cancel')
    await onWithdraw()
    setBusy(undefined)
  }

  return (
    <div className="share-dialog">
      <LinkEnd expiry={settings.expiry} disabled={isPublic} onChange={(expiry) => change({ expiry })} />
      {children}
      <Switch
        label={t('access-password')}
        hint={t('protect-your-shared-content')}
        isOn={settings.hasPassword}
        disabled={isPublic}
        onChange={(hasPassword) =>
          change(hasPassword ? { hasPassword, password: generateSharePassword() } : { hasPassword })
        }
      />
      {settings.hasPassword && (
        <CodeField
          label={t('set-access-password')}
          code={settings.password}
          readOnly={busy !== undefined}
          onChange={(password) => change({ password })}
        />
      )}
      {url && <LinkField url={url} />}
      <div className="flex flex-wrap justify-end gap-2">
        {url && (
          <AsyncButton
            variant="ghost"
            className="text-danger"
            isLoading={busy === 'cancel'}
            disabled={busy !== undefined}
            onClick={withdraw}
          >
            {t('cancel-share')}
          </AsyncButton>
        )}
        <AsyncButton
          variant="primary"
          isLoading={busy === 'create'}
          disabled={busy !== undefined || (settings.hasPassword && settings.password.length < codeLength)}
          onClick={share}
        >
          {t('create-share')}
        </AsyncButton>
      </div>
    </div>
  )
}

function LinkField({ url }: { url: string }) {
  const { t } = useTranslation()
  return (
    <TextField
      readOnly
      label={t('share-link')}
      value={url}
      onFocus={({ target }) => target.select()}
      trailing={
        <>
          <CopyButton content={url} size={18} />
          <a
            className="icon-button"
            href={url}
            target="_blank"
            rel="noopener noreferrer"
            aria-label={t('open-share-link-new-page')}
            title={t('open-share-link-new-page')}
          >
            <Icon icon="tabler:external-link" width={18} />
          </a>
        </>
      }
    />
  )
}
