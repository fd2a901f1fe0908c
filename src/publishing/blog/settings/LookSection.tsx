import type { BlogTheme } from '../../../contracts/publishing/blog.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Choices } from '../../../ui/controls/fields/Choices.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { FormSection } from './FormSection.tsx'
import type { BlogFormSection } from './useBlogForm.ts'

const BlogThemeOptions: readonly { id: BlogTheme; name: string; detail: string }[] = [
  { id: 'paper', name: 'quenzo', detail: 'blog-theme-paper-detail' },
  { id: 'timeline', name: 'timeline', detail: 'blog-theme-timeline-detail' },
  { id: 'retro', name: 'early-web', detail: 'blog-theme-retro-detail' },
]

const colors = [
  { value: 'light', icon: 'tabler:sun' },
  { value: 'dark', icon: 'tabler:moon' },
] as const

export function LookSection({ settings, change }: BlogFormSection) {
  const { t } = useTranslation()
  return (
    <FormSection number="02" title="reading-style">
      <div className="blog-theme-options">
        {BlogThemeOptions.map(({ id, name, detail }) => (
          <button
            key={id}
            type="button"
            aria-pressed={settings.theme === id}
            onClick={() => change({ theme: id })}
          >
            <span className={`blog-theme-sample share-theme-${id}`} aria-hidden="true">
              Aa
            </span>
            <strong>
              {t(name)}
              {settings.theme === id && <Icon icon="tabler:check" width={16} />}
            </strong>
            <small className="text-muted">{t(detail)}</small>
          </button>
        ))}
      </div>
      <div>
        <Choices
          label={t('visitor-default-color')}
          options={colors.map(({ value, icon }) => ({
            value,
            label: (
              <span className="flex items-center gap-2">
                <Icon icon={icon} width={16} />
                {t(value)}
              </span>
            ),
          }))}
          value={settings.colorMode}
          onChange={(colorMode) => change({ colorMode })}
        />
        <p className="choice-hint mt-1.5">{t('visitor-can-switch-color')}</p>
      </div>
    </FormSection>
  )
}
