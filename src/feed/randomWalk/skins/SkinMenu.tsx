import { useTranslation } from '../../../texts/useTranslation.ts'
import {
  BackAwareDropdown,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
} from '../../../ui/controls/menus/DropdownMenu.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { type WalkSkin, walkSkins } from './walkSkins.ts'

interface SkinMenuProps {
  skin: WalkSkin
  onChange: (skin: WalkSkin) => void
}

export function SkinMenu({ skin, onChange }: SkinMenuProps) {
  const { t } = useTranslation()
  return (
    <BackAwareDropdown
      align="end"
      trigger={
        <button type="button" className="walk-menu-button">
          <Icon icon="tabler:palette" width={16} />
          <span>{t(skin.name)}</span>
          <Icon icon="tabler:chevron-down" width={14} />
        </button>
      }
    >
      <DropdownMenuRadioGroup value={skin.id}>
        {walkSkins.map((choice) => (
          <DropdownMenuRadioItem
            key={choice.id}
            value={choice.id}
            closeOnClick
            onClick={() => onChange(choice)}
          >
            {t(choice.name)}
          </DropdownMenuRadioItem>
        ))}
      </DropdownMenuRadioGroup>
    </BackAwareDropdown>
  )
}
