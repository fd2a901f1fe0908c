import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareDropdown } from '../../ui/controls/menus/DropdownMenu.tsx'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import type { ThemeChoice } from '../../ui/controls/theme/theme.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ThemeRadioGroup } from './ThemeRadioGroup.tsx'

export function ThemeMenu({ onChange }: { onChange?: (theme: ThemeChoice) => unknown }) {
  const { t } = useTranslation()
  const { resolvedTheme } = useTheme()
  const icon = resolvedTheme === 'dark' ? 'tabler:moon' : 'solar:sun-linear'
  return (
    <BackAwareDropdown
      trigger={
        <Button size="icon" variant="ghost" aria-label={t('theme')}>
          <Icon icon={icon} width={20} />
        </Button>
      }
    >
      <ThemeRadioGroup onChange={onChange} />
    </BackAwareDropdown>
  )
}
