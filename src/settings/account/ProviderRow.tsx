import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { authClient } from '../../transport/session/auth.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'

interface ProviderRowProps {
  provider: { id: string; name: string; icon: string; linkId?: string }
  canUnlink: boolean
  onChanged: () => unknown
}

/** A provider through which the user signs in, or could. */
export function ProviderRow({
  provider: { id, name, icon, linkId },
  canUnlink,
  onChanged,
}: ProviderRowProps) {
  const { t } = useTranslation()
  const showError = (text = '') => RootStore.Get(ToastPlugin).error(text)

  /** Leaves the page for the provider's, which leads back here. */
  async function link() {
    const here = `${window.location.origin}/settings?tab=basic`
    const { error } = await authClient
      .linkSocial({ provider: id, callbackURL: here, errorCallbackURL: here })
      .catch((failure: Error) => ({ error: failure }))
    if (error) showError(error.message)
  }

  const unlink = (accountId: string) =>
    showTipsDialog({
      title: t('unlink-account'),
      content: t('unlink-account-tips'),
      async onConfirm() {
        const { error } = await authClient
          .unlinkAccount({ accountId })
          .catch((failure: Error) => ({ error: failure }))
        if (error) showError(error.message)
        await onChanged()
      },
    })

  const description = () => {
    if (!linkId) return t('link-account-description')
    return t(canUnlink ? 'unlink-account-description' : 'last-sign-in-method')
  }
  return (
    <SettingsRow
      leftContent={
        <SettingsRowLabel
          title={
            <span className="inline-flex items-center gap-2">
              {icon && <Icon icon={icon} width={18} />}
              {name}
            </span>
          }
          description={description()}
        />
      }
      rightContent={
        linkId ? (
          <Button variant="danger" disabled={!canUnlink} onClick={() => unlink(linkId)}>
            {t('unlink-account')}
          </Button>
        ) : (
          <Button onClick={link}>{t('link-account')}</Button>
        )
      }
    />
  )
}
