import { useTranslation } from '../../../startup/boot/useTranslation.ts'
import { Button } from '../../controls/Button.tsx'
import { BackAwareDropdown } from '../../controls/navigation-overlays/BackAwareDropdown.tsx'
import { useTheme } from '../../controls/theme/ThemeProvider.tsx'
import type { ThemeChoice } from '../../controls/theme/themeChoice.ts'
import { Icon } from '../../icons/Icon.tsx'
import { ThemeRadioGroup } from './ThemeRadioGroup.tsx'

/** A button that shows the theme and offers the others. */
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
