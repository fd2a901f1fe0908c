import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { normalizeLanguage } from '../../texts/language.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from '../../ui/controls/menus/DropdownMenu.tsx'

interface LanguageRadioGroupProps {
  /** Called after the language has been switched. */
  onChange?: (language: string) => void
}

export function LanguageRadioGroup({ onChange }: LanguageRadioGroupProps) {
  const { i18n } = useTranslation()
  const base = RootStore.Get(BaseStore)

  function choose(language: string) {
    void base.changeLanugage(i18n, language)
    onChange?.(language)
  }

  return (
    <DropdownMenuRadioGroup value={normalizeLanguage(i18n.language)} onValueChange={choose}>
      {base.locales.map(({ value, label }) => (
        <DropdownMenuRadioItem key={value} value={normalizeLanguage(value)} lang={value} closeOnClick>
          {label}
        </DropdownMenuRadioItem>
      ))}
    </DropdownMenuRadioGroup>
  )
}
