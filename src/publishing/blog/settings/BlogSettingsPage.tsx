import './blogSettings.css'
import { useEffect, useRef } from 'react'
import { usernamePattern } from '../../../contracts/accounts/username.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton, Button } from '../../../ui/controls/buttons/Button.tsx'
import { Switch } from '../../../ui/controls/fields/Switch.tsx'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { blogPath } from '../blogLinks.ts'
import { DomainField } from './DomainField.tsx'
import { FormSection } from './FormSection.tsx'
import { IdentitySection } from './IdentitySection.tsx'
import { LinksSection } from './LinksSection.tsx'
import { LookSection } from './LookSection.tsx'
import { SearchSection } from './SearchSection.tsx'
import { type BlogFormEvents, useBlogForm } from './useBlogForm.ts'

interface BlogSettingsPageProps extends BlogFormEvents {
  /** Without the page frame, for the settings dialog and the drawer. */
  embedded?: boolean
  /** Opened on the blog itself, so without a link to it. */
  homepageMode?: boolean
}

export function BlogSettingsPage({
  embedded = false,
  homepageMode = false,
  ...events
}: BlogSettingsPageProps) {
  const { t } = useTranslation()
  const { settings, record, domain, hasFailed, isSaved, problem, load, change, ...form } = useBlogForm(events)

  const element = useRef<HTMLFormElement>(null)
  // The refused field and its message may be out of view.
  useEffect(() => {
    if (!problem || !element.current) return
    // After a failed check of the domain, its button is needed again, and keeps the focus.
    if (problem.field === 'customDomain') {
      element.current.querySelector('[role="alert"]')?.scrollIntoView({ block: 'center' })
    } else element.current.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus()
  }, [problem])

  if (!settings || !record) {
    return (
      <div className="blog-settings-opening" role="status">
        {hasFailed ? <Icon icon="tabler:cloud-off" width={28} /> : <LoadingIcon size={28} />}
        <p>{t(hasFailed ? 'profile-settings-unavailable' : 'opening-profile-workspace')}</p>
        {hasFailed && (
          <Button size="sm" onClick={load}>
            {t('retry')}
          </Button>
        )}
      </div>
    )
  }

  // What readers see by now, not what they will see after saving.
  const { username, enabled } = record
  const hasAddress = usernamePattern.test(username)
  const saveLabel = isSaved ? 'saved' : homepageMode ? 'save-and-preview' : 'save-changes'
  const section = { settings, change, problem }
  return (
    <form
      ref={element}
      className="blog-settings"
      data-embedded={embedded || undefined}
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        void form.save()
      }}
    >
      <header>
        <p className="blog-settings-overline"> PUBLICATION DESK</p>
        <h1>
          {t('your-notes')} <em>{t('can-be-read')}</em>
        </h1>
        <p>{t('blog-settings-intro')}</p>
      </header>
      <div className="blog-settings-actions">
        <AsyncButton
          type="submit"
          variant="primary"
          isLoading={form.isSaving}
          startContent={isSaved && <Icon icon="tabler:check" width={18} />}
        >
          {t(saveLabel)}
        </AsyncButton>
        {!homepageMode && hasAddress && (
          <a
            className="icon-button"
            href={blogPath(username)}
            target="_blank"
            rel="noopener"
            aria-label={t('preview-profile')}
            title={t('preview-profile')}
          >
            <Icon icon="tabler:external-link" width={20} />
          </a>
        )}
        {problem && !problem.field && <p role="alert">{t(problem.text)}</p>}
      </div>

      <section className="blog-settings-publication" data-live={enabled || undefined}>
        <div>
          <strong>{t(enabled ? 'profile-is-public' : 'profile-not-public')}</strong>
          <span>{hasAddress ? <bdi>{blogPath(username)}</bdi> : t('choose-username-first')}</span>
        </div>
        <Switch
          label={t('public-profile')}
          hint={t(
            settings.enabled !== enabled
              ? enabled
                ? 'blog-off-keeps-links'
                : 'blog-on-returns-posts'
              : enabled
                ? 'anyone-can-access'
                : 'only-you-can-edit-settings',
          )}
          isOn={settings.enabled}
          onChange={(enabled) => change({ enabled })}
        />
      </section>

      <IdentitySection {...section} record={record} />
      <LookSection {...section} />
      <SearchSection {...section} />
      <LinksSection {...section} />
      <FormSection number="05" title="publishing-and-branding">
        <Switch
          label={t('enable-comments')}
          hint={t('comments-login-required')}
          isOn={settings.commentsEnabled}
          onChange={(commentsEnabled) => change({ commentsEnabled })}
        />
        <Switch
          label={t('hide-powered-by')}
          hint={t('keep-only-your-brand')}
          isOn={settings.hidePoweredBy}
          onChange={(hidePoweredBy) => change({ hidePoweredBy })}
        />
        <DomainField
          {...section}
          status={domain}
          isVerifying={form.isVerifying}
          onVerify={form.verifyDomain}
        />
      </FormSection>
    </form>
  )
}
