import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '../../texts/useTranslation.ts'
import { authClient } from '../../transport/session/auth.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'

interface ProviderRowProps {
  provider: { id: string; name: string; icon: string; linkId?: string; isFormer?: boolean }
  canUnlink: boolean
  onChanged: () => unknown
}

/** A sign-in provider, linked or available. */
export function ProviderRow({
  provider: { id, name, icon, linkId, isFormer },
  canUnlink,
  onChanged,
}: ProviderRowProps) {
  const { t } = useTranslation()
  /** Opens the provider's page, which redirects back here. */
  const link = useMutation({
    async mutationFn() {
      const here = `${window.location.origin}/settings?tab=basic`
      const { error } = await authClient.linkSocial({
        provider: id,
        callbackURL: here,
        errorCallbackURL: here,
      })
      if (error) throw new Error(error.message)
    },
  })
  const unlink = useMutation({
    async mutationFn(accountId: string) {
      const { error } = await authClient.unlinkAccount({ accountId })
      if (error) throw new Error(error.message)
    },
    onSettled: () => onChanged(),
  })
  const askToUnlink = (accountId: string) =>
    showTipsDialog({
      title: t('unlink-account'),
      content: t(isFormer ? 'former-provider-description' : 'unlink-account-tips'),
      onConfirm: () => unlink.mutate(accountId),
    })

  const description = () => {
    if (!linkId) return t('link-account-description')
    if (isFormer) return t('former-provider-description')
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
          <Button variant="danger" disabled={!canUnlink} onClick={() => askToUnlink(linkId)}>
            {t('unlink-account')}
          </Button>
        ) : (
          <Button onClick={() => link.mutate()}>{t('link-account')}</Button>
        )
      }
    />
  )
}
