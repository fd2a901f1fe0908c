/*
 * Shows the client downloads as a page of their own with a link to the application in the browser.
 * Without a downloadOrigin the links would lead nowhere, so a short text takes their place.
 */
import './downloads.css'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { ClientDownloads } from './ClientDownloads.tsx'
import { downloadOrigin } from './releaseManifests.ts'

/** Public page, without a session and the user's theme. */
export function DownloadsPage() {
  const { t } = useTranslation()
  return (
    <main className="dark downloads-page">
      <img src="/logo-dark-title.png" alt="Quenzo" width="142" height="36" />
      {downloadOrigin ? (
        <ClientDownloads />
      ) : (
        <h1 className="text-center text-muted">{t('no-client-downloads')}</h1>
      )}
      <a className="self-center text-center text-primary-text hover:underline" href="/">
        {t('open-in-browser')}
      </a>
    </main>
  )
}
