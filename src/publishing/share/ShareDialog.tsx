import './share.css'
import { useQuery } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { type LegacyNote, toLegacyNote } from '../../contracts/legacyNote.ts'
import { CopyButton } from '../../markdown/CopyButton.tsx'
import { DialogStore } from '../../stores/DialogStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { formatDate } from '../../stores/time/formatDate.ts'
import { formatTime } from '../../stores/time/formatTime.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { Calendar } from '../../ui/controls/calendar/Calendar.tsx'
import { CodeField, codeLength } from '../../ui/controls/fields/CodeField.tsx'
import { BackAwareSelect } from '../../ui/controls/fields/Select.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { BackAwarePopover } from '../../ui/controls/floating/Popover.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import {
  type ExpiryType,
  endOfDay,
  expiryOf,
  generateSharePassword,
  initialShare,
  shareExpiryOptions,
  shareUrlOf,
} from './shareSettings.ts'

interface ShareDialogProps {
  note: LegacyNote
  onShared?: (note: LegacyNote) => void
}

/**
 * Lets others read a note by a link, and takes the link back. Begins from what the service knows: an older copy could lack
 * the password, and the next change would take it off.
 */
export function ShareDialog({ note, onShared }: ShareDialogProps) {
  const latest = useQuery(
    useApi().note.get.queryOptions({ id: note.id }, { staleTime: 0, refetchOnMount: 'always', retry: false }),
  )
  if (latest.isFetching) return <LoadingIcon size={28} className="mx-auto my-12" />
  return <ShareForm note={latest.data ? toLegacyNote(latest.data) : note} onShared={onShared} />
}

const ShareForm = observer(function ShareForm({ note, onShared }: ShareDialogProps) {
  const { t } = useTranslation()
  const store = RootStore.Get(QuenzoStore)
  const [settings, setSettings] = useState(() => initialShare(note))
  const [expiryType, setExpiryType] = useState<ExpiryType>(settings.expiry ? 'custom' : 'never')
  const [token, setToken] = useState(note.isShare ? note.shareEncryptedUrl : undefined)
  const [isCalendarOpen, setCalendarOpen] = useState(false)
  const [busy, setBusy] = useState<'create' | 'cancel'>()
  const change = (next: Partial<typeof settings>) => setSettings({ ...settings, ...next })
  const shareUrl = shareUrlOf(token)
  // Everybody may read a post of the blog.
  const isPublished = note.showOnProfile

  /** The note as shared now also replaces the selected one, so that the dialog opens with it again. */
  async function share(action: 'create' | 'cancel') {
    setBusy(action)
    const { expiry, hasPassword, password, showAuthor } = settings
    const shared = await store.shareNote
      .call(
        action === 'cancel'
          ? { id: note.id, isCancel: true }
          : {
              id: note.id,
              isCancel: false,
              password: hasPassword ? password : '',
              expireAt: expiry,
              showAuthor,
            },
      )
      .catch(() => undefined)
    setBusy(undefined)
    if (!shared) return
    const next = toLegacyNote(shared)
    if (store.curSelectedNote?.id === note.id) store.curSelectedNote = next
    onShared?.(next)
    setToken(shared.shareEncryptedUrl ?? undefined)
    if (action === 'cancel') DialogStore.close()
  }

  return (
    <div className="share-dialog">
      <div className="flex flex-wrap items-end gap-2">
        <BackAwareSelect
          className="min-w-44 flex-1"
          label={
            <span className="flex items-center gap-2">
              {t('expiry-time')}
              {settings.expiry && (
                <small className="inline-flex items-center gap-1 text-muted">
                  <Icon icon="tabler:clock" width={14} />
                  {formatTime(settings.expiry, { timeFormat: 'relative' })}
                </small>
              )}
            </span>
          }
          value={expiryType}
          disabled={isPublished}
          options={shareExpiryOptions.map(({ key, label }) => ({ value: key, label: t(label) }))}
          onValueChange={(type) => {
            setExpiryType(type)
            change({ expiry: expiryOf(type, settings.expiry) })
            setCalendarOpen(type === 'custom')
          }}
        />
        {expiryType === 'custom' && (
          <BackAwarePopover
            aria-label={t('select-date')}
            isOpen={isCalendarOpen}
            onOpenChange={setCalendarOpen}
            trigger={
              <Button disabled={isPublished}>
                {settings.expiry ? formatDate(settings.expiry, 'YYYY-MM-DD') : t('select-date')}
              </Button>
            }
          >
            <Calendar
              mode="single"
              selected={settings.expiry}
              defaultMonth={settings.expiry}
              disabled={{ before: new Date() }}
              onSelect={(date) => {
                if (date) change({ expiry: endOfDay(date) })
                setCalendarOpen(false)
              }}
            />
          </BackAwarePopover>
        )}
      </div>
      {isPublished && <p className="share-notice">{t('published-share-controls-disabled')}</p>}
      <Switch
        label={t('show-author')}
        hint={t('show-avatar-and-name')}
        isOn={settings.showAuthor}
        onChange={(showAuthor) => change({ showAuthor })}
      />
      <Switch
        label={t('access-password')}
        hint={t('protect-your-shared-content')}
        isOn={settings.hasPassword}
        disabled={isPublished}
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
      {shareUrl && (
        <TextField
          readOnly
          label={t('share-link')}
          value={shareUrl}
          onFocus={({ target }) => target.select()}
          trailing={
            <>
              <CopyButton content={shareUrl} size={18} />
              <a
                className="icon-button"
                href={shareUrl}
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
      )}
      <div className="flex flex-wrap justify-end gap-2">
        {token && (
          <AsyncButton
            variant="ghost"
            className="text-danger"
            isLoading={busy === 'cancel'}
            disabled={busy !== undefined}
            onClick={() => share('cancel')}
          >
            {t('cancel-share')}
          </AsyncButton>
        )}
        <AsyncButton
          variant="primary"
          isLoading={busy === 'create'}
          disabled={busy !== undefined || (settings.hasPassword && settings.password.length < codeLength)}
          onClick={() => share('create')}
        >
          {t('create-share')}
        </AsyncButton>
      </div>
    </div>
  )
})
