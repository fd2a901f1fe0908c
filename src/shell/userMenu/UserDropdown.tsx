import { observer } from 'mobx-react-lite'
import type { RefObject } from 'react'
import { LanguageRadioGroup } from '../../settings/menus/LanguageRadioGroup.tsx'
import { ThemeRadioGroup } from '../../settings/menus/ThemeRadioGroup.tsx'
import { savePreference } from '../../settings/savePreference.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { useUserMenuEntries } from './useUserMenuEntries.ts'

export interface UserMenuPanelProps {
  button: RefObject<HTMLElement | null>
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  onItemClick?: () => void
}

/** The user menu of wide screens. */
export const UserDropdown = observer(function UserDropdown({
  button,
  isOpen,
  onOpenChange,
  onItemClick,
}: UserMenuPanelProps) {
  const { t } = useTranslation()
  const { places, logout } = useUserMenuEntries(onItemClick)
  const icon = (id: string) => <Icon icon={id} width={18} animationTrigger="hover" />

  return (
    <DropdownMenu open={isOpen} onOpenChange={onOpenChange}>
      <DropdownMenuContent
        finalFocus={() => button.current}
        anchor={button}
        align="start"
        sideOffset={8}
        className="min-w-56"
        aria-label={t('basic-information')}
      >
        {places.map((place) => (
          <DropdownMenuItem
            key={place.id}
            onClick={place.run}
            data-onboarding-target={place.id === 'my-homepage' ? 'homepage-link' : undefined}
          >
            <MenuItemLabel icon={icon(place.icon)} label={place.label} description={place.description} />
          </DropdownMenuItem>
        ))}
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>
            <MenuItemLabel icon={icon('solar:palette-linear')} label={t('theme')} />
          </DropdownMenuSubTrigger>
          <DropdownMenuSubContent sideOffset={7} className="min-w-44">
            <ThemeRadioGroup submenu onChange={(theme) => void savePreference('theme', theme)} />
          </DropdownMenuSubContent>
        </DropdownMenuSub>
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>
            <MenuItemLabel icon={icon('language')} label={t('language')} />
          </DropdownMenuSubTrigger>
          <DropdownMenuSubContent sideOffset={7} className="min-w-44">
            <LanguageRadioGroup onChange={(language) => void savePreference('language', language)} />
          </DropdownMenuSubContent>
        </DropdownMenuSub>
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="destructive" onClick={logout.run}>
          <MenuItemLabel icon={icon(logout.icon)} label={logout.label} />
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
})
