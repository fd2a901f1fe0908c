import type { BlogSettings } from '../../../contracts/publishing/blog.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { isLinkAddress, mostLinks } from './blogForm.ts'
import { FormSection } from './FormSection.tsx'
import type { BlogFormSection } from './useBlogForm.ts'

export function LinksSection({ settings: { links }, change, problem }: BlogFormSection) {
  const { t } = useTranslation()
  const add = () => change({ links: [...links, { label: '', url: 'https://' }] })
  const edit = (place: number, changes: Partial<BlogSettings['links'][number]>) =>
    change({ links: links.map((link, index) => (index === place ? { ...link, ...changes } : link)) })
  return (
    <FormSection
      number="04"
      title="external-links"
      action={
        <Button
          size="sm"
          disabled={links.length >= mostLinks}
          startContent={<Icon icon="tabler:plus" width={16} />}
          onClick={add}
        >
          {t('add')}
        </Button>
      }
    >
      {links.length === 0 && (
        <button type="button" className="blog-no-links" onClick={add}>
          <strong>{t('no-external-links')}</strong>
          <small className="text-muted">{t('click-to-add-first')}</small>
        </button>
      )}
      {links.map(({ label, url }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a row is identified by its position
        <div key={index} className="blog-link-row">
          <TextField
            aria-label={t('link-name')}
            placeholder={t('name')}
            value={label}
            maxLength={40}
            error={problem?.field === 'linkNames' && !label.trim() && t(problem.text)}
            onChange={({ target }) => edit(index, { label: target.value })}
          />
          <TextField
            aria-label={t('link-address')}
            placeholder="https://"
            type="url"
            value={url}
            maxLength={500}
            error={problem?.field === 'linkAddresses' && !isLinkAddress(url) && t(problem.text)}
            onChange={({ target }) => edit(index, { url: target.value })}
          />
          <IconButton
            icon="tabler:trash"
            tooltip="remove-link"
            containerSize={40}
            onClick={() => change({ links: links.filter((_, place) => place !== index) })}
          />
        </div>
      ))}
    </FormSection>
  )
}
