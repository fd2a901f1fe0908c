import { createElement } from 'react'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'

const bold = (text: string) => createElement('b', undefined, text)

/** Asks for confirmation, and shows progress and errors in a toast. */
export const confirmDeletion = (question: string, remove: () => Promise<unknown>) =>
  showTipsDialog({
    title: translations.t('confirm-to-delete'),
    size: 'sm',
    content: question,
    onConfirm: () =>
      RootStore.Get(ToastPlugin)
        .promise(remove(), {
          loading: translations.t('in-progress'),
          success: bold(translations.t('delete-success')),
          error: (failure) => bold(errorMessage(failure)),
        })
        .catch(() => {}),
  })
