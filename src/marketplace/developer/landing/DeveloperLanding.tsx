/*
 * Renders the start page for App developers: the Apps found on this machine, two ways to begin a
 * local project, and links to the documentation. The page holds no state of its own. Finding
 * running Apps is left to `LocalAppDiscovery`, and copying to one `CopyCommandRow` for each
 * command. Document links join the documentation base with a slug, so a base configured through
 * the environment must offer pages under the same slugs and should not end in a slash.
 */
import '../../detail/detail.css'
import '../developer.css'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { apiUrl } from '../../../transport/apiOrigin.ts'
import { ScrollArea } from '../../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { BackLink } from '../../detail/BackLink.tsx'
import { CopyCommandRow } from './CopyCommandRow.tsx'
import { LocalAppDiscovery } from './LocalAppDiscovery.tsx'

/** By default, the pages of the local service. */
const documentation: string = import.meta.env.VITE_DEVELOPER_DOCUMENTATION || apiUrl('/docs')

/**
 * `slug` is the last part of the page's address and also the React key, so it has to be unique.
 * `text` serves two lookups: the key itself gives the title, and the key with `-description` added
 * gives the line below it. For example, `developer-doc-sdk` also needs
 * `developer-doc-sdk-description`, so a new entry requires both texts.
 */
const documents = [
  { slug: 'extensions-quick-start', text: 'developer-doc-getting-started', icon: 'lightning' },
  { slug: 'extensions-worker-sdk', text: 'developer-doc-sdk', icon: 'code' },
  { slug: 'extensions-publishing', text: 'developer-doc-publishing', icon: 'upload' },
]

/** The introduction for App developers. */
export function DeveloperLanding() {
  const { t } = useTranslation()
  // The prompt for an AI assistant is a translated text with the address of the local service's
  // `/skills` filled in, so the copied text follows the chosen language. The two npm commands are
  // fixed strings because they must be typed exactly like this in every language.
  return (
    <ScrollArea className="h-full" fixMobileTopBar>
      <div className="dev-page">
        <BackLink />
        <LocalAppDiscovery />
        <header>
          <h1>{t('developer-entry')}</h1>
          <p className="dev-lead">{t('developer-subtitle')}</p>
        </header>
        <section>
          <h2>{t('developer-local-title')}</h2>
          <p className="dev-lead">{t('developer-local-description')}</p>
          <div className="dev-ways">
            <div className="dev-card">
              <div className="dev-card-head">
                <h3>{t('developer-ai-title')}</h3>
                <span className="dev-chip" data-tone="primary">
                  {t('developer-recommended')}
                </span>
              </div>
              <p>{t('developer-ai-description')}</p>
              <CopyCommandRow
                command={t('developer-ai-prompt', { url: apiUrl('/skills') })}
                label={t('developer-copy-ai-task')}
              />
            </div>
            <div className="dev-card">
              <h3>{t('developer-existing-title')}</h3>
              <p>{t('developer-existing-description')}</p>
              <ol>
                <li>{t('developer-existing-step-directory')}</li>
                <li>
                  {t('developer-existing-step-install')}
                  <CopyCommandRow command="npm install" label={t('developer-copy-install-command')} />
                </li>
                <li>
                  {t('developer-existing-step-run')}
                  <CopyCommandRow command="npm run dev" label={t('developer-copy-run-command')} />
                </li>
              </ol>
              <p className="dev-note">{t('developer-existing-note')}</p>
            </div>
          </div>
        </section>
        <section>
          <h2>{t('developer-docs-title')}</h2>
          <ul className="dev-documents">
            {documents.map(({ slug, text, icon }) => (
              <li key={slug}>
                <a href={`${documentation}/${slug}`} className="dev-document">
                  <Icon icon={icon} width={20} />
                  <span>
                    <strong>{t(text)}</strong>
                    <span className="dev-note truncate">{t(`${text}-description`)}</span>
                    <span className="sr-only">{t('developer-open-doc')}</span>
                  </span>
                </a>
              </li>
            ))}
          </ul>
        </section>
      </div>
    </ScrollArea>
  )
}
