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
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import { useQuestionAtEnd } from '../useQuestionAtEnd.ts'
import { LinkEnd } from './LinkEnd.tsx'
import { generateSharePassword, type LinkSettings, type StoredLink } from './linkSettings.ts'

interface LinkFormProps {
  initial: StoredLink
  /** Published on the blog, so expiry and password are disabled. */
  isPublic?: boolean
  /** Nobody reads its posts there until it is switched on again. */
  isBlogOff?: boolean
  /** Of the post on the blog, whose preview shows what it is about. */
  postUrl?: string
  /** Changes of the note are not sent, so its readers see it without them. */
  hasUnsentChanges?: boolean
  /** Reads the link again. */
  read: () => Promise<StoredLink>
  /** Creates or changes the link. Resolves to its URL, or to undefined after a failure. */
  onShare: (settings: LinkSettings) => Promise<string | undefined>
  /** Resolves to whether the link was withdrawn. The dialog then closes. */
  onWithdraw: () => Promise<boolean>
}

/** Form for a share link with optional expiry and password. Changes of an existing link apply when they are saved. */
export function LinkForm({
  initial,
  isPublic = false,
  isBlogOff = false,
  postUrl,
  hasUnsentChanges = false,
  read,
  onShare,
  onWithdraw,
}: LinkFormProps) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const [settings, setSettings] = useState(() => withShownPassword(initial.settings))
  const [stored, setStored] = useState(initial)
  const [busy, setBusy] = useState<'share' | 'withdraw'>()
  const isBusy = busy !== undefined
  const { url } = stored
  const change = (next: Partial<LinkSettings>) => setSettings({ ...settings, ...next })
  const isChanged = url !== undefined && !isSame(settings, stored.settings)
  const isComplete = settings.password === undefined || settings.password.length === codeLength
  const form = useFocusInside()
  const link = useRef<HTMLInputElement>(null)
  const [first] = useState(stored)
  // The pressed button is disabled now, and would lose the focus. A problem report that is being written above keeps it.
  useEffect(() => {
    if (stored !== first && !document.activeElement?.matches('input, textarea')) link.current?.focus()
  }, [stored, first])
  useQuestionAtEnd({
    isUnsaved: isChanged && isComplete && !isBusy,
    question: 'unsaved-link-changes-question',
    save: share,
  })

  async function share() {
    setBusy('share')
    try {
      const latest = await read()
      if (url && !latest.url) {
        setStored(latest)
        RootStore.Get(ToastPlugin).error(t('link-withdrawn-elsewhere'))
        return
      }
      const next = mergeFields(stored.settings, settings, latest.settings)
      const shared = await onShare(next)
      if (!shared) return
      setStored({ settings: next, url: shared })
      setSettings(next)
      RootStore.Get(ToastPlugin).success(t(url ? 'saved' : 'share-link-ready'))
    } catch (error) {
      RootStore.Get(ToastPlugin).error(errorMessage(error))
    } finally {
      setBusy(undefined)
    }
  }
  async function withdraw() {
    const action = t('cancel-share')
    const content = t(isPublic ? 'stop-sharing-post-question' : 'stop-sharing-question')
    if (!(await askToConfirm({ title: action, content, action }))) return
    setBusy('withdraw')
    const isWithdrawn = await onWithdraw()
    if (!isWithdrawn) return setBusy(undefined)
    RootStore.Get(ToastPlugin).success(t('operation-success'))
    closeDialog()
  }

  return (
    <div ref={form} className="share-dialog">
      {hasUnsentChanges && <p className="share-notice">{t('share-unsent-changes')}</p>}
      {postUrl && <LinkField label="post-address" url={postUrl} />}
      <LinkEnd
        expiry={settings.expiry}
        disabled={isPublic || isBusy}
        onChange={(expiry) => change({ expiry })}
      />
      {isPublic && (
        <p className="share-notice">
          {t(isBlogOff ? 'published-while-blog-off' : 'published-share-controls-disabled')}
        </p>
      )}
      {settings.showAuthor !== undefined && (
        <Switch
          label={t('show-author')}
          // The blog has settings of its own for both.
          hint={isPublic ? undefined : t('show-avatar-and-name')}
          isOn={settings.showAuthor}
          disabled={isBusy}
          onChange={(showAuthor) => change({ showAuthor })}
        />
      )}
      <Switch
        label={t('access-password')}
        hint={t('protect-your-shared-content')}
        isOn={settings.password !== undefined}
        disabled={isPublic || isBusy}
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
      {url && hasEnded(stored.settings) && <p className="share-notice">{t('share-link-expired')}</p>}
      {url && !hasEnded(stored.settings) && <LinkField ref={link} label="share-link" url={url} />}
      <p role="status" className="share-unsaved">
        {isChanged && t('link-changes-not-saved')}
      </p>
      <div className="flex flex-wrap justify-end gap-2">
        {url && (
          <AsyncButton
            variant="ghost"
            className="text-danger"
            isLoading={busy === 'withdraw'}
            disabled={isBusy}
            onClick={withdraw}
          >
            {t('cancel-share')}
          </AsyncButton>
        )}
        <AsyncButton
          variant="primary"
          isLoading={busy === 'share'}
          disabled={isBusy || !isComplete || hasEnded(settings) || (url !== undefined && !isChanged)}
          onClick={share}
        >
          {t(url ? 'save-changes' : 'create-share')}
        </AsyncButton>
      </div>
    </div>
  )
}

const hasEnded = ({ expiry }: LinkSettings) => expiry !== undefined && expiry <= new Date()

/** A password that nobody knows any more, or that readers can't type, is replaced once the changes are saved. */
const withShownPassword = (settings: LinkSettings): LinkSettings =>
  settings.password === undefined || /^\d{6}$/.test(settings.password)
    ? settings
    : { ...settings, password: generateSharePassword() }

/** A dialog that opens with a spinner has the focus on its close button. Returns the ref for the form. */
function useFocusInside() {
  const form = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const { current } = form
    if (!current?.contains(document.activeElement)) current?.querySelector('button')?.focus()
  }, [])
  return form
}

interface LinkFieldProps {
  ref?: Ref<HTMLInputElement>
  /** A translation key. */
  label: string
  url: string
}

function LinkField({ ref, label, url }: LinkFieldProps) {
  const { t } = useTranslation()
  return (
    <TextField
      ref={ref}
      readOnly
      label={t(label)}
      value={url}
      onFocus={({ target }) => target.select()}
      trailing={
        <>
          <CopyButton content={url} size={24} />
          <a
            className="icon-button"
            href={url}
            target="_blank"
            rel="noopener noreferrer"
            aria-label={t('open-share-link-new-page')}
            title={t('open-share-link-new-page')}
          >
            <Icon icon="tabler:external-link" width={24} />
          </a>
        </>
      }
    />
  )
}
