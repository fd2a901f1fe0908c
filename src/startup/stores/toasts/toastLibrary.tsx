import type { ReactElement, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Toaster as Host, toast } from 'sonner'
import { LoadingIcon } from '../../../shell/controls/LoadingIcon.tsx'
import { IconlyFlatIcon } from '../../../shell/icons/IconlyFlatIcon.tsx'
import { ActionToast } from './ActionToast.tsx'
import type { UploadProgress } from './measureUpload.ts'
import { UploadProgressToast } from './UploadProgressToast.tsx'

const look = {
  '--width': 'min(27.5rem, calc(100vw - 2rem))',
  '--normal-bg': 'var(--raised)',
  '--normal-border': 'var(--border)',
  '--normal-text': 'var(--foreground)',
  '--border-radius': 'var(--radius-lg)',
  zIndex: 'var(--z-overlay-toast)',
}

const icons = {
  success: <IconlyFlatIcon name="status-dot" width={20} height={20} className="text-primary-text" />,
  error: <IconlyFlatIcon name="warning" width={20} height={20} className="text-danger" />,
  loading: <LoadingIcon size={20} className="text-muted" />,
}

export function Toaster() {
  const { t } = useTranslation()
  return (
    <Host
      className="overlay-toast"
      position="top-center"
      // Each upload has a card: none may hide behind another.
      expand
      visibleToasts={6}
      style={look}
      icons={icons}
      toastOptions={{ classNames: { title: 'whitespace-pre-line' } }}
      containerAriaLabel={t('messages')}
    />
  )
}

const custom = (id: string, draw: () => ReactElement, duration?: number) =>
  toast.custom(draw, { id, duration })

/** Each shows its message in place of the one that has the same id. */
export const show = {
  success: (id: string, content: ReactNode) => toast.success(content, { id }),
  error: (id: string, content: ReactNode) => toast.error(content, { id }),
  loading: (id: string, content: ReactNode) => toast.loading(content, { id }),
  custom,

  action(id: string, message: string, label: string, action: () => void) {
    const press = () => {
      toast.dismiss(id)
      action()
    }
    custom(id, () => <ActionToast message={message} label={label} onPress={press} />, 8000)
  },

  upload(id: string, progress: UploadProgress) {
    custom(id, () => <UploadProgressToast {...progress} />, Number.POSITIVE_INFINITY)
  },
}

/** Without an id, closes every message. */
export const close = (id?: string) => toast.dismiss(id)
