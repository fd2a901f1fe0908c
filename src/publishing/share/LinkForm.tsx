import './share.css'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { CopyButton } from '../../markdown/CopyButton.tsx'
import { DialogStore } from '../../stores/DialogStore.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { CodeField, codeLength } from '../../ui/controls/fields/CodeField.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import { LinkEnd } from './LinkEnd.tsx'
import { generateSharePassword, isSameLink, type LinkSettings } from './linkSettings.ts'

interface LinkFormProps {
  initialSettings: LinkSettings
  /** Set if a link exists. */
  initialUrl?: string
  /** Published on the blog, so expiry and password are disabled. */
  isPublic?: boolean
  /** Creates or changes the link. Resolves to its URL, or to undefined after a failure. */
  onShare: (settings: LinkSettings) => Promise<string | undefined>
  /** Resolves to whether the link was withdrawn. The dialog then closes. */
  onWithdraw: () => Promise<boolean>
}

/** Form for a share link with optional expiry and password. Changes of an existing link apply when they are saved. */
export function LinkForm({
  initialSettings,
  initialUrl = '',
  isPublic = false,
  onShare,
  onWithdraw,
}: LinkFormProps) {
  const { t } = useTranslation()
  const [settings, setSettings] = useState(initialSettings)
  const [saved, setSaved] = useState(initialSettings)
  const [url, setUrl] = useState(initialUrl)
  const [busy, setBusy] = useState<'create' | 'cancel'>()
  const change = (next: Partial<LinkSettings>) => setSettings({ ...settings, ...next })
  const isChanged = url !== '' && !isSameLink(settings, saved)
  const isComplete = !settings.hasPassword || settings.password.length === codeLength
  const form = useFocusInside()
  useQuestionAtEnd(isChanged && isComplete && busy === undefined, () => onShare(settings))

  async function share() {
    setBusy('create')
    const shared = await onShare(settings)
    setBusy(undefined)
    if (!shared) return
    setUrl(shared)
    setSaved(settings)
  }
  async function withdraw() {
    setBusy('cancel')
    const isWithdrawn = await onWithdraw()
    if (isWithdrawn) DialogStore.close()
    else setBusy(undefined)
  }

  return (
    <div ref={form} className="share-dialog">
      <LinkEnd expiry={settings.expiry} disabled={isPublic} onChange={(expiry) => change({ expiry })} />
      {isPublic && <p className="share-notice">{t('published-share-controls-disabled')}</p>}
      {settings.showAuthor !== undefined && (
        <Switch
          label={t('show-author')}
          hint={t('show-avatar-and-name')}
          isOn={settings.showAuthor}
          onChange={(showAuthor) => change({ showAuthor })}
        />
      )}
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
      <p role="status" className="share-unsaved">
        {isChanged && t('link-changes-not-saved')}
      </p>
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
          disabled={busy !== undefined || !isComplete || (url !== '' && !isChanged)}
          onClick={share}
        >
          {t(url ? 'save-changes' : 'create-share')}
        </AsyncButton>
      </div>
    </div>
  )
}

/** A dialog that opens with a spinner has the focus on its close button. Returns the ref for the form. */
function useFocusInside() {
  const form = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const { current } = form
    if (!current?.contains(document.activeElement)) current?.querySelector('button')?.focus()
  }, [])
  return form
}

/** When the form unmounts with unsaved changes, asks whether to save them. */
function useQuestionAtEnd(isUnsaved: boolean, save: () => Promise<unknown>) {
  const ask = useEffectEvent(async () => {
    if (!isUnsaved) return
    const { t } = translations
    const question = { title: t('unsaved-link-changes'), content: t('unsaved-link-changes-question') }
    if (await askToConfirm({ ...question, action: t('save-changes'), variant: 'primary' })) await save()
  })
  useEffect(() => () => void ask(), [])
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
