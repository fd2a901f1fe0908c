import { useEffect, useState } from 'react'
import { fontManager } from '../../stores/fonts/fontManager.ts'
import { type FontEntry, fontRegistry } from '../../stores/fonts/fontRegistry.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '../../ui/controls/floating/Popover.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { saveWithToast } from '../savePreference.ts'

const languages = [
  { language: 'zh', label: 'chinese-fonts' },
  { language: 'en', label: 'english-fonts' },
] as const

export function FontPicker({ fontname }: { fontname: string }) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const current = fontRegistry.find(({ name }) => name === fontname)

  function choose(name: string) {
    if (name !== fontname) {
      fontManager.applyFont(name)
      void saveWithToast('fontStyle', name)
    }
    setOpen(false)
  }

  return (
    <Popover open={isOpen} onOpenChange={setOpen}>
      <PopoverTrigger
        render={<Button endContent={<Icon icon="tabler:chevron-down" width={16} />} />}
        aria-label={`${t('font-style')}: ${t(current?.displayName ?? fontname)}`}
      >
        {t(current?.displayName ?? fontname)}
      </PopoverTrigger>
      <PopoverContent align="end" className="font-picker" aria-label={t('font-style')}>
        <FontList current={fontname} start={current?.language === 'en' ? 'en' : 'zh'} onChoose={choose} />
      </PopoverContent>
    </Popover>
  )
}

interface FontListProps {
  current: string
  start: 'en' | 'zh'
  onChoose: (name: string) => void
}

function FontList({ current, start, onChoose }: FontListProps) {
  const { t } = useTranslation()
  const [language, setLanguage] = useState<FontEntry['language']>(start)
  const fonts = fontRegistry.filter((font) => font.language === 'system' || font.language === language)
  useEffect(() => {
    for (const font of fontRegistry) if (font.language === language) void fontManager.loadFont(font.name)
  }, [language])

  return (
    <>
      <div role="tablist" className="choices-row">
        {languages.map((tab) => (
          <button
            key={tab.language}
            type="button"
            role="tab"
            aria-selected={tab.language === language}
            className="choice"
            data-checked={tab.language === language || undefined}
            onClick={() => setLanguage(tab.language)}
          >
            {t(tab.label)}
          </button>
        ))}
      </div>
      <div role="tabpanel" className="font-list">
        {fonts.map(({ name, displayName, category, sample, language: own }) => (
          <button
            key={name}
            type="button"
            className="font-option"
            aria-pressed={name === current}
            onClick={() => onChoose(name)}
          >
            <span className="min-w-0 flex-1">
              <span className="block text-muted text-xs">{t(displayName)}</span>
              <span
                className="block truncate"
                style={{ fontFamily: own === 'system' ? undefined : `"${name}", ${category}` }}
              >
                {sample}
              </span>
            </span>
            {name === current && <Icon icon="tabler:check" width={16} />}
          </button>
        ))}
      </div>
    </>
  )
}
