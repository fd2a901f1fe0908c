import { useTranslation } from '../../texts/useTranslation.ts'
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from '../../ui/controls/menus/DropdownMenu.tsx'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import type { ThemeChoice } from '../../ui/controls/theme/theme.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

const choices: { theme: ThemeChoice; text: string; icon: string }[] = [
  { theme: 'light', text: 'light-mode', icon: 'solar:sun-linear' },
  { theme: 'dark', text: 'dark-mode', icon: 'tabler:moon' },
  { theme: 'system', text: 'follow-system', icon: 'tabler:device-laptop' },
]

interface ThemeRadioGroupProps {
  /** Awaited before the theme changes. */
  onChange?: (theme: ThemeChoice) => unknown
  submenu?: boolean
}

export function ThemeRadioGroup({ onChange, submenu = false }: ThemeRadioGroupProps) {
  const { t } = useTranslation()
  const { theme: chosen, setTheme } = useTheme()

  async function choose(theme: ThemeChoice) {
    await onChange?.(theme)
    setTheme(theme)
  }

  return (
    <DropdownMenuRadioGroup value={chosen} onValueChange={choose}>
      {choices.map(({ theme, text, icon }) => (
        <DropdownMenuRadioItem key={theme} value={theme} closeOnClick>
          <Icon icon={icon} width={18} animationTrigger={submenu ? 'hover' : 'click'} />
          {t(text)}
        </DropdownMenuRadioItem>
      ))}
    </DropdownMenuRadioGroup>
  )
}
