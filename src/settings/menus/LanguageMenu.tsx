import { normalizeLanguage } from '../../texts/language.ts'
import { languageNames } from '../../texts/languageNames.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareDropdown } from '../../ui/controls/menus/DropdownMenu.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { LanguageRadioGroup } from './LanguageRadioGroup.tsx'

interface LanguageMenuProps {
  onChange?: (language: string) => void
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
  /** Shows only the language code. */
  compact?: boolean
  /** Opens to the side, from a chevron button. */
  submenu?: boolean
}

export function LanguageMenu({ onChange, isOpen, onOpenChange, compact, submenu }: LanguageMenuProps) {
  const { t, i18n } = useTranslation()
  const language = normalizeLanguage(i18n.language)
  const name = languageNames[language]

  const trigger = submenu ? (
    <Button size="icon" variant="ghost" aria-label={t('language')}>
      <Icon icon="tabler:chevron-right" width={18} />
    </Button>
  ) : compact ? (
    <Button size="sm" variant="ghost" aria-label={`${t('language')}: ${language.toUpperCase()}`}>
      {language.toUpperCase()}
    </Button>
  ) : (
    <Button
      aria-label={`${t('language')}: ${name}`}
      startContent={<Icon icon="hugeicons:global" width={18} />}
    >
      {name}
    </Button>
  )
  return (
    <BackAwareDropdown
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      trigger={trigger}
      side={submenu ? 'inline-end' : 'bottom'}
      sideOffset={submenu ? 6 : 4}
      align="start"
      className="max-w-60"
    >
      <LanguageRadioGroup onChange={onChange} />
    </BackAwareDropdown>
  )
}
