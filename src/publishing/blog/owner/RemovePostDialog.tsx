import { useMutation } from '@tanstack/react-query'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApiClient } from '../../../transport/api.tsx'
import { forgetBlogHomes } from '../../../transport/publicBlog.ts'
import { repeatable } from '../../../transport/repeatable.ts'
import { whenOverlaysIdle } from '../../../ui/controls/back/OverlayBackManager.ts'
import { AsyncButton, Button } from '../../../ui/controls/buttons/Button.tsx'
import { BackAwareModal } from '../../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelFooter, PanelHeader } from '../../../ui/controls/panels/Panel.tsx'

interface RemovePostDialogProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  /** Of the post. */
  token: string
  /** May come late: people may have closed the dialog, and gone on. */
  onRemoved: (token: string) => unknown
}

/** Removes a post from the blog. Its note and share link stay. */
export function RemovePostDialog({ isOpen, onOpenChange, token, onRemoved }: RemovePostDialogProps) {
  const { t } = useTranslation()
  const { note } = useApiClient()
  const toasts = RootStore.Get(ToastPlugin)
  const removal = useMutation({
    ...repeatable,
    mutationFn: (removed: string) => note.setProfilePublication.mutate({ token: removed, published: false }),
    async onSuccess(_, removed) {
      forgetBlogHomes()
      if (isOpen && removed === token) onOpenChange(false)
      await whenOverlaysIdle()
      await onRemoved(removed)
      toasts.success(t('removed-from-profile'))
    },
    onError: () => toasts.error(t('operation-failed')),
    meta: { isQuiet: true },
  })
  return (
    <BackAwareModal isOpen={isOpen} onOpenChange={onOpenChange} size="sm">
      <PanelHeader>{t('remove-from-profile')}</PanelHeader>
      <PanelBody>{t('remove-from-profile-confirmation')}</PanelBody>
      <PanelFooter>
        <Button onClick={() => onOpenChange(false)}>{t('cancel')}</Button>
        <AsyncButton variant="danger" isLoading={removal.isPending} onClick={() => removal.mutate(token)}>
          {t('remove-from-profile')}
        </AsyncButton>
      </PanelFooter>
    </BackAwareModal>
  )
}
