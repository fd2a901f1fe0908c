import './share.css'
import { type Ref, useEffect, useRef, useState } from 'react'
import { CopyButton } from '../../markdown/CopyButton.tsx'
import { mergeFields } from '../../platform/mergeFields.ts'
import { isSame } from '../../platform/mergeList.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { CodeField, codeLength } from '../../ui/controls/fields/CodeField.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { useQuestionAtEnd } from '../useQuestionAtEnd.ts'
import { LinkEnd } from './LinkEnd.tsx'
import { generateSharePassword, type LinkSettings, type StoredLink } from './linkSettings.ts'

interface LinkFormProps {
  initial: StoredLink
  /** Published on the blog, so expiry and password are disabled. */
  isPublic?: boolean
  /** Reads the link again. */
  read: () => Promise<StoredLink>
  /** Creates or changes the link. Resolves to its URL, or to undefined after a failure. */
  onShare: (settings: LinkSettings) => Promise<string | undefined>
  /** Resolves to whether the link was withdrawn. The dialog then closes. */
  onWithdraw: () => Promise<boolean>
}

/** Form for a share link with optional expiry and password. Changes of an existing link apply when they are saved. */
export function LinkForm({ initial, isPublic = false, read, onShare, onWithdraw }: LinkFormProps) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const [settings, setSettings] = useState(() => withShownPassword(initial.settings))
  const [stored, setStored] = useState(initial)
  /** Set while they are on their way. */
  const [sent, setSent] = useState<LinkSettings>()
  const [isWithdrawing, setWithdrawing] = useState(false)
  const isBusy = sent !== undefined || isWithdrawing
  const { url } = stored
  const change = (next: Partial<LinkSettings>) => setSettings({ ...settings, ...next })
  const isChanged = (url ?? sent) !== undefined && !isSame(settings, sent ?? stored.settings)
  const isComplete = settings.password === undefined || settings.password.length === codeLength
  const form = useFocusInside()
  const link = useRef<HTMLInputElement>(null)
  const [first] = useState(stored)
  // The pressed button is disabled now, and would lose the focus. Whoever writes a problem report above keeps it.
  useEffect(() => {
    if (stored !== first && !document.activeElement?.matches('input, textarea')) link.current?.focus()
  }, [stored, first])
  useQuestionAtEnd({
    isUnsaved: isChanged && isComplete && !isWithdrawing,
    question: 'unsaved-link-changes-question',
    save: share,
  })

  /** Resolves to false if it failed, and may be tried again. */
  async function share(): Promise<boolean> {
    setSent(settings)
    try {
      const latest = await read()
      if (url && !latest.url) {
        setStored(latest)
        RootStore.Get(ToastPlugin).error(t('link-withdrawn-elsewhere'))
        return true
      }
      const changed = mergeFields(stored.settings, settings, latest.settings)
      // A form that closed meanwhile still has them: what was changed back since they were sent is a change too.
      const next = sent ? mergeFields(sent, settings, changed) : changed
      const shared = await onShare(next)
      if (!shared) return false
      setStored({ settings: next, url: shared })
      setSettings((current) => mergeFields(settings, current, next))
      return true
    } catch (error) {
      RootStore.Get(ToastPlugin).error(errorMessage(error))
      return false
    } finally {
      setSent(undefined)
    }
  }
  async function withdraw() {
    setWithdrawing(true)
    const isWithdrawn = await onWithdraw()
    if (isWithdrawn) closeDialog()
    else setWithdrawing(false)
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
        isOn={settings.password !== undefined}
        disabled={isPublic}
        onChange={(isOn) => change({ password: isOn ? generateSharePassword() : undefined })}
      />
      {settings.password !== undefined && (
        <CodeField
          label={t('set-access-password')}
          code={settings.password}
          readOnly={isBusy}
          takesFocus={false}
          onChange={(password) => change({ password })}
        />
      )}
      {url && <LinkField ref={link} url={url} />}
      <p role="status" className="share-unsaved">
        {isChanged && t('link-changes-not-saved')}
      </p>
      <div className="flex flex-wrap justify-end gap-2">
        {url && (
          <AsyncButton
            variant="ghost"
            className="text-danger"
            isLoading={isWithdrawing}
            disabled={isBusy}
            onClick={withdraw}
          >
            {t('cancel-share')}
          </AsyncButton>
        )}
        <AsyncButton
          variant="primary"
          isLoading={sent !== undefined}
          disabled={isBusy || !isComplete || (url !== undefined && !isChanged)}
          onClick={share}
        >
          {t(url ? 'save-changes' : 'create-share')}
        </AsyncButton>
      </div>
    </div>
  )
}

/** A password that nobody knows any more is replaced, once the changes are saved. */
const withShownPassword = (settings: LinkSettings): LinkSettings =>
  settings.password === '' ? { ...settings, password: generateSharePassword() } : settings

/** A dialog that opens with a spinner has the focus on its close button. Returns the ref for the form. */
function useFocusInside() {
  const form = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const { current } = form
    if (!current?.contains(document.activeElement)) current?.querySelector('button')?.focus()
  }, [])
  return form
}

function LinkField({ ref, url }: { ref: Ref<HTMLInputElement>; url: string }) {
  const { t } = useTranslation()
  return (
    <TextField
      ref={ref}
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
