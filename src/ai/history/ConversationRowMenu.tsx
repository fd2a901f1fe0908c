import { copyText } from '../../platform/copyText.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiClient } from '../../transport/apiClient.ts'
import {
  ContextMenuItem,
  ContextMenuSub,
  ContextMenuSubContent,
  ContextMenuSubTrigger,
} from '../../ui/controls/menus/ContextMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import type { ConversationRowProps } from './ConversationRowProps.ts'

/** The actions for a conversation. */
export function ConversationRowMenu({
  conversation: { id, isPinned, isShare },
  groups,
  onSelectMany,
  onMove,
  onEdit,
  onPin,
  onShared,
  onDelete,
}: ConversationRowProps) {
  const { t } = useTranslation()
  const label = (icon: string, text: string) => (
    <MenuItemLabel icon={<Icon icon={icon} width={18} />} label={t(text)} />
  )
  return (
    <>
      <ContextMenuItem onClick={onSelectMany}>
        {label('tabler:multiselect', 'batch-operation')}
      </ContextMenuItem>
      <ContextMenuSub>
        <ContextMenuSubTrigger>{label('tabler:folder', 'move-to-group')}</ContextMenuSubTrigger>
        <ContextMenuSubContent>
          <ContextMenuItem onClick={() => onMove(null)}>{t('ungrouped')}</ContextMenuItem>
          {groups.map((group) => (
            <ContextMenuItem key={group.id} onClick={() => onMove(group.id)}>
              <bdi>{group.name}</bdi>
            </ContextMenuItem>
          ))}
        </ContextMenuSubContent>
      </ContextMenuSub>
      <ContextMenuItem onClick={onEdit}>{label('tabler:pencil', 'edit-name')}</ContextMenuItem>
      <ContextMenuItem onClick={() => void share(id, onShared)}>
        {label('tabler:share', 'share')}
      </ContextMenuItem>
      {isShare && (
        <>
          <ContextMenuItem onClick={() => void share(id, onShared, true)}>
            {label('tabler:refresh', 'share-new-messages')}
          </ContextMenuItem>
          <ContextMenuItem onClick={() => void withdraw(id, onShared)}>
            {label('tabler:eye-off', 'cancel-share')}
          </ContextMenuItem>
        </>
      )}
      <ContextMenuItem onClick={onPin}>
        {label('tabler:pin', isPinned ? 'cancel-top' : 'top')}
      </ContextMenuItem>
      <ContextMenuItem variant="destructive" onClick={onDelete}>
        {label('tabler:trash', 'delete')}
      </ContextMenuItem>
    </>
  )
}

async function withdraw(id: string, onShared: () => void) {
  const action = translations.t('cancel-share')
  const question = { title: action, content: translations.t('stop-sharing-question'), action }
  if (await askToConfirm(question)) await stopSharing(id, onShared)
}

/** The link opens nothing from then on. */
async function stopSharing(id: string, onShared: () => void) {
  try {
    await apiClient.conversation.setShare.mutate({ id, shared: false })
    onShared()
  } catch (error) {
    RootStore.Get(ToastPlugin).error(errorMessage(error))
  }
}

/** Copies a link to a snapshot of the conversation, and says who can read it. */
async function share(id: string, onShared: () => void, isRenewed = false) {
  const toasts = RootStore.Get(ToastPlugin)
  try {
    // The row may not know yet that another window has shared it.
    const { shareToken, isNew } = await apiClient.conversation.setShare.mutate({
      id,
      shared: true,
      isRenewed,
    })
    if (!shareToken) return
    const link = `${window.location.origin}/ai-share/${shareToken}`
    const undo = isNew ? () => stopSharing(id, onShared) : undefined
    const renew = () => share(id, onShared, true)
    const copy = () => {
      // After a slow answer, browsers want another press.
      if (!copyText(link))
        toasts.errorAction(translations.t('share-link-ready'), translations.t('copy'), copy)
      else if (!isNew && !isRenewed)
        // On phones, `success` would leave the text no room beside this long button.
        toasts.errorAction(
          translations.t('shared-conversation-link-copied'),
          translations.t('share-new-messages'),
          renew,
        )
      else toasts.success(translations.t('conversation-link-copied'), undo)
    }
    copy()
    onShared()
  } catch (error) {
    toasts.error(errorMessage(error))
  }
}
