import { useTranslation } from '../../../../texts/useTranslation.ts'
import { event } from '../../../../transport/event.ts'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem } from '../../../../ui/controls/DropdownMenu.tsx'
import { MenuItemLabel } from '../../../../ui/controls/MenuItemLabel.tsx'
import { Icon } from '../../../../ui/icons/Icon.tsx'
import type { TagActions } from './useTagActions.tsx'

export interface TagMenuProps {
  tag: { id: string; name: string }
  /** The button that the menu belongs to. */
  button: HTMLElement
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  actions: TagActions
}

/** What people can do with one tag. */
export function TagMenu({ tag: { id, name }, button, isOpen, onOpenChange, actions }: TagMenuProps) {
  const { t } = useTranslation()

  /** The phone's drawer would cover the dialog. */
  function aside(open: () => void) {
    event.emit('close-sidebar')
    open()
  }

  return (
    <DropdownMenu open={isOpen} onOpenChange={onOpenChange}>
      <DropdownMenuContent anchor={button} align="start" sideOffset={6}>
        <DropdownMenuItem onClick={() => aside(() => actions.chooseIcon(id))}>
          <MenuItemLabel icon={<Icon icon="gg:smile" width={18} />} label={t('update-tag-icon')} />
        </DropdownMenuItem>
        <DropdownMenuItem onClick={() => aside(() => actions.rename(id, name))}>
          <MenuItemLabel
            icon={<Icon icon="ic:outline-drive-file-rename-outline" width={18} />}
            label={t('update-name')}
          />
        </DropdownMenuItem>
        <DropdownMenuItem variant="destructive" onClick={() => void actions.remove(id)}>
          <MenuItemLabel icon={<Icon icon="hugeicons:delete-02" width={18} />} label={t('delete-only-tag')} />
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
