/*
 * Lists the downloads for each platform: first a row with the newest release, then a history that
 * folds out. useReleaseManifests supplies the manifests, which may be missing one by one, and both
 * parts read them through the same rows table. LatestRelease falls back to fixed links and
 * versions, so it has something to offer while loading or after a failure, whereas ReleaseHistory
 * leaves such a platform out. DownloadLinks filters the files and builds the links for both.
 */
import './downloads.css'
import { formatDay } from '../../../texts/dates/formatDay.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { SettingsRow, SettingsRowLabel } from '../../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../../ui/settings/SettingsSection.tsx'
import {
  type DownloadPlatform,
  downloadUrl,
  fallbackClientVersions,
  fallbackDownloads,
  isListedDownload,
  type ReleaseDownload,
  type ReleaseManifests,
} from './releaseManifests.ts'
import { useReleaseManifests } from './useReleaseManifests.ts'

interface PlatformRow {
  platform: DownloadPlatform
  /**
   * Shown as it is, without translation.
   */
  title: string
  /** A translation key, or a name that is the same everywhere. */
  detail: string
}

/**
 * The order here is the order on the page, in the latest releases and in the history alike. Each
 * detail goes through t, so one that is no key, like the one for Windows, needs to come back
 * unchanged.
 */
const rows: readonly PlatformRow[] = [
  { platform: 'macos', title: 'macOS', detail: 'macos-client-architectures' },
  { platform: 'windows', title: 'Windows', detail: 'Windows 10/11 x64' },
  { platform: 'android', title: 'Android', detail: 'android-direct-apk' },
]

/** The applications for computers and phones, with their last versions. Needs a `downloadOrigin`. */
export function ClientDownloads() {
  const { t } = useTranslation()
  const { manifests, isLoading, isIncomplete } = useReleaseManifests()
  // Judges the newest release of each desktop platform; older ones don't matter. A missing
  // "signed" counts as unsigned, which is why Android, whose manifest has no such field, is left
  // out. A platform without a manifest raises no warning.
  const isUnsigned = [manifests.macos, manifests.windows].some(
    (manifest) => manifest?.releases[0] && !manifest.releases[0].signed,
  )
  // iOS has a fixed row of its own because it is no DownloadPlatform, so it has neither a manifest
  // nor a fallback.
  return (
    <div>
      <SettingsSection title={t('client-downloads')} description={t('client-downloads-description')}>
        {rows.map((row) => (
          <LatestRelease key={row.platform} row={row} manifests={manifests} />
        ))}
        <SettingsRow
          leftContent={<SettingsRowLabel title="iOS" />}
          rightContent={
            <Button size="sm" disabled aria-label="iOS — Coming soon">
              Coming soon
            </Button>
          }
        />
        <details className="release-history">
          <summary>
            {t('client-version-history')}
            {isLoading ? <LoadingIcon size={16} /> : <Icon icon="tabler:chevron-down" width={16} />}
          </summary>
          {isIncomplete && <p role="status">{t('client-history-unavailable')}</p>}
          {rows.map((row) => (
            <ReleaseHistory key={row.platform} row={row} manifests={manifests} />
          ))}
        </details>
      </SettingsSection>
      {isUnsigned && <p className="unsigned-warning">{t('unsigned-desktop-preview-warning')}</p>}
    </div>
  )
}

interface ReleasesProps {
  row: PlatformRow
  manifests: ReleaseManifests
}

function LatestRelease({ row: { platform, title, detail }, manifests }: ReleasesProps) {
  const { t } = useTranslation()
  // Relies on the manifest's order, newest first. A missing manifest and an empty list both give
  // undefined, and then the version and the downloads fall back together.
  const [release] = manifests[platform]?.releases ?? []
  // An existing release with an empty list keeps it, since ?? replaces only null and undefined.
  // The row then has a version but no link.
  const downloads = release?.downloads ?? fallbackDownloads[platform]
  // The fixed label for Apple Silicon suits macOS because isListedDownload lets nothing but arm64
  // through there.
  return (
    <SettingsRow
      leftContent={
        <SettingsRowLabel
          title={
            <>
              {title}{' '}
              <span className="release-version">v{release?.version ?? fallbackClientVersions[platform]}</span>
            </>
          }
          description={t(detail)}
        />
      }
      rightContent={
        <div className="release-downloads">
          {platform === 'macos' && (
            <Button size="sm" disabled startContent={<Icon icon="simple-icons:apple" width={16} />}>
              {t('mac-app-store-coming-soon')}
            </Button>
          )}
          <DownloadLinks
            platform={platform}
            downloads={downloads}
            label={platform === 'macos' ? t('download-macos-apple-silicon') : undefined}
          />
        </div>
      }
    />
  )
}

function ReleaseHistory({ row: { platform, title }, manifests }: ReleasesProps) {
  const releases = manifests[platform]?.releases ?? []
  // No fallback here: a platform without known releases gets no heading either.
  if (releases.length === 0) return null
  // The version is the key of each entry, so it should occur once per platform.
  return (
    <section>
      <h3>{title}</h3>
      <ul>
        {releases.map(({ version, publishedAt, downloads }) => (
          <li key={version}>
            <span className="font-medium">v{version}</span>
            <span className="text-muted text-xs">{formatPublishedDate(publishedAt)}</span>
            <div className="release-downloads">
              <DownloadLinks platform={platform} downloads={downloads} />
            </div>
          </li>
        ))}
      </ul>
    </section>
  )
}

interface DownloadLinksProps {
  platform: DownloadPlatform
  downloads: readonly ReleaseDownload[]
  /** In place of each download's own. */
  label?: string
}

/**
 * The filter applies to the history too, so an entry can end up without a link. A download's key
 * is both its path and its React key. A given label goes on each link that remains, so it suits a
 * list that leaves just one.
 */
const DownloadLinks = ({ platform, downloads, label }: DownloadLinksProps) =>
  downloads
    .filter((download) => isListedDownload(platform, download))
    .map((download) => (
      <a
        key={download.key}
        className="button"
        data-variant="secondary"
        data-size="sm"
        href={downloadUrl(download.key)}
        target="_blank"
        rel="noreferrer"
      >
        <Icon icon="tabler:download" width={16} animationTrigger="hover" />
        {label ?? download.label}
      </a>
    ))

/** Empty for what is no date. */
function formatPublishedDate(text: string): string {
  // An unreadable text makes an invalid date and doesn't throw, so its time is tested for NaN:
  // "soon" gives an empty text. This matters because fetchManifest doesn't check publishedAt.
  const date = new Date(text)
  return Number.isNaN(date.getTime()) ? '' : formatDay(date, 'day')
}
