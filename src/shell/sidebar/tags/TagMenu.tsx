import { AiStore } from '../../../stores/ai/AiStore.ts'
import { chooseEmoji } from '../../../stores/ai/chooseEmoji.tsx'
import { RootStore } from '../../../stores/RootStore.ts'
import { isAiOn } from '../../../stores/user/userSettings.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { apiClient } from '../../../transport/apiClient.ts'
import { event } from '../../../transport/event.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
} from '../../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import type { MenuTag, TagActions } from './useTagActions.tsx'

export interface TagMenuProps {
  /** Missing until the menu opens for the first time. */
  tag?: MenuTag
  /** The menu's anchor. */
  button?: HTMLElement
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  actions: TagActions
}

export function TagMenu({ tag, button, isOpen, onOpenChange, actions }: TagMenuProps) {
  const { t } = useTranslation()

  if (!tag) return null
  const { id, name } = tag

  /** On phones the drawer would cover the dialog. */
  function closeDrawerAnd(open: () => void) {
    event.emit('close-sidebar')
    open()
  }

  const suggestTagEmoji = (id: string, name: string) =>
    chooseEmoji({
      suggest: async () => {
        const modelId = await RootStore.Get(AiStore).findAskedModelId()
        return apiClient.tag.suggestEmoji.mutate({ name, modelId })
      },
      save: (icon) => actions.saveIcon(id, icon),
    })

  return (
    <DropdownMenu open={isOpen} onOpenChange={onOpenChange}>
      <DropdownMenuContent anchor={button} align="start" sideOffset={6}>
        <DropdownMenuItem onClick={() => closeDrawerAnd(() => actions.chooseIcon(id))}>
          <MenuItemLabel icon={<Icon icon="gg:smile" width={18} />} label={t('update-tag-icon')} />
        </DropdownMenuItem>
        {isAiOn() && (
          <DropdownMenuItem onClick={() => closeDrawerAnd(() => void suggestTagEmoji(id, name))}>
            <MenuItemLabel icon={<Icon icon="ri:robot-line" width={18} />} label={t('ai-emoji')} />
          </DropdownMenuItem>
        )}
        <DropdownMenuItem onClick={() => closeDrawerAnd(() => actions.rename(tag))}>
          <MenuItemLabel
            icon={<Icon icon="ic:outline-drive-file-rename-outline" width={18} />}
            label={t('update-name')}
          />
        </DropdownMenuItem>
        <DropdownMenuItem
          variant="destructive"
          onClick={() => closeDrawerAnd(() => void actions.remove(id, name))}
        >
          <MenuItemLabel icon={<Icon icon="hugeicons:delete-02" width={18} />} label={t('delete-only-tag')} />
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
