import { useMutation } from '@tanstack/react-query'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useApiClient } from '../../../transport/api.tsx'
import { forgetBlogHomes } from '../../../transport/publicBlog.ts'
import { whenOverlaysIdle } from '../../../ui/controls/back/OverlayBackManager.ts'
import { AsyncButton, Button } from '../../../ui/controls/buttons/Button.tsx'
import { BackAwareModal } from '../../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelFooter, PanelHeader } from '../../../ui/controls/panels/Panel.tsx'

interface RemovePostDialogProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  /** Of the post. */
  token: string
  onRemoved: () => unknown
}

/** Removes a post from the blog. Its note stays, and a link that people have made themselves. Give it the token as its key: people may go on to another post. */
export function RemovePostDialog({ isOpen, onOpenChange, token, onRemoved }: RemovePostDialogProps) {
  const { t } = useTranslation()
  const { note } = useApiClient()
  const toasts = RootStore.Get(ToastPlugin)
  const removal = useMutation({
    mutationFn: () => note.setProfilePublication.mutate({ token, published: false }),
    onSuccess({ isShare }) {
      forgetBlogHomes()
      toasts.success(t(isShare ? 'removed-link-stays' : 'removed-from-profile'))
    },
    onError: () => toasts.error(t('operation-failed')),
    meta: { isQuiet: true },
  })
  async function close() {
    onOpenChange(false)
    await whenOverlaysIdle()
    onRemoved()
  }
  return (
    <BackAwareModal isOpen={isOpen} onOpenChange={onOpenChange} size="sm">
      <PanelHeader>{t('remove-from-profile')}</PanelHeader>
      <PanelBody>{t('remove-from-profile-confirmation')}</PanelBody>
      <PanelFooter>
        <Button onClick={() => onOpenChange(false)}>{t('cancel')}</Button>
        <AsyncButton
          variant="danger"
          isLoading={removal.isPending}
          onClick={() => removal.mutate(undefined, { onSuccess: close })}
        >
          {t('remove-from-profile')}
        </AsyncButton>
      </PanelFooter>
    </BackAwareModal>
  )
}
