import { useTranslation } from '../../../texts/useTranslation.ts'
import { TextArea } from '../../../ui/controls/fields/TextArea.tsx'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { FormSection } from './FormSection.tsx'
import type { BlogFormSection } from './useBlogForm.ts'

/** Empty fields are saved as null, and fall back to the blog's title and introduction. */
export function SearchSection({ settings, change }: BlogFormSection) {
  const { t } = useTranslation()
  return (
    <FormSection number="03" title="search-summary">
      <TextField
        label={t('seo-title')}
        value={settings.seoTitle ?? ''}
        placeholder={settings.title}
        maxLength={70}
        onChange={({ target }) => change({ seoTitle: target.value || null })}
      />
      <TextArea
        label={t('seo-description')}
        value={settings.seoDescription ?? ''}
        rows={3}
        maxRows={8}
        maxLength={180}
        onChange={({ target }) => change({ seoDescription: target.value || null })}
      />
    </FormSection>
  )
}
