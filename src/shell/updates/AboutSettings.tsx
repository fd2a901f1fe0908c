/*
 * Builds the about page of the settings, from the product head with its versions down to the
 * button that clears the cache. AboutRow turns two translation keys and a finished control into a
 * settings row. Versions reads the update state, adds the Android version once the plugin has
 * answered, and hands the state on to UpdateRow, which offers the next step of an update. The
 * downloads and the contact link depend on build settings and are left out without them.
 */
import './updates.css'
import { type ReactNode, useEffect, useState } from 'react'
import { callPlugin, isAndroid } from '../../platform/phoneShell.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { SettingsSection } from '../../ui/settings/SettingsSection.tsx'
import { clearAppCaches } from './clearAppCaches.ts'
import { downloadOrigin } from './downloads/releaseManifests.ts'
import { UpdateRow } from './UpdateRow.tsx'
import { hasNativeUpdater } from './updateService.ts'
import { promptInitialUpdateState } from './updateState.ts'
import { useUpdateState } from './useUpdateState.ts'
import { appVersion } from './versions.ts'

/**
 * The import runs inside the function, so this module has no static dependency on the downloads.
 * import() resolves to the whole module, which is why the named export is picked from it.
 */
const ClientDownloads = onDemand(
  async () => (await import('./downloads/ClientDownloads.tsx')).ClientDownloads,
)

/** The address for questions, if the build names one. */
const contactAddress: string = import.meta.env.VITE_CONTACT_ADDRESS || ''

/** Versions, downloads, licences and the way to clear the cache. */
export function AboutSettings() {
  const { t } = useTranslation()
  // downloadOrigin and contactAddress are falsy when the build sets nothing, and React draws
  // nothing for them, so their sections vanish without a further test.
  return (
    <SettingsCard icon="tabler:info-circle" title={t('about')} description={t('about-page-description')}>
      <section className="about-product" aria-labelledby="about-product">
        <div className="about-product-head">
          <img src="/logo.png" alt="Quenzo" width={48} height={48} />
          <div>
            <h2 id="about-product">Quenzo</h2>
            <p className="text-muted text-sm">{t('quenzo-product-description')}</p>
          </div>
        </div>
        <Versions />
      </section>
      {downloadOrigin && <ClientDownloads />}
      <SettingsSection title={t('legal-information')} description={t('legal-information-description')}>
        <AboutRow
          title="third-party-software-licenses"
          description="third-party-software-licenses-description"
          control={
            <a
              className="button"
              data-variant="secondary"
              data-size="sm"
              href="/third-party-notices.txt"
              target="_blank"
              rel="noreferrer"
            >
              {t('view-licenses')}
            </a>
          }
        />
      </SettingsSection>
      {contactAddress && (
        <SettingsSection title={t('about-links-title')}>
          <AboutRow
            title="contact-email"
            description="contact-email-description"
            control={
              <a className="about-contact" href={`mailto:${contactAddress}`}>
                <Icon icon="tabler:mail" width={16} />
                {contactAddress}
              </a>
            }
          />
        </SettingsSection>
      )}
      <SettingsSection title={t('maintenance')} description={t('maintenance-description')}>
        <AboutRow
          title="clear-browser-cache"
          description="clear-browser-cache-description"
          control={
            <Button
              size="sm"
              startContent={<Icon icon="tabler:refresh" width={16} animationTrigger="hover" />}
              onClick={clearAppCaches}
            >
              {t('clear-cache')}
            </Button>
          }
        />
      </SettingsSection>
    </SettingsCard>
  )
}

interface AboutRowProps {
  /** Translation keys. */
  title: string
  /**
   * Translated by AboutRow, while the titles of the sections above are passed already translated.
   */
  description: string
  /**
   * Drawn as it is, so the caller translates the text inside.
   */
  control: ReactNode
}

function AboutRow({ title, description, control }: AboutRowProps) {
  const { t } = useTranslation()
  return (
    <SettingsRow
      leftContent={<SettingsRowLabel title={t(title)} description={t(description)} />}
      rightContent={control}
    />
  )
}

function Versions() {
  const { t } = useTranslation()
  // The hook can give nothing, yet the rows below read fields of the state, so the initial state
  // stands in until there is one.
  const state = useUpdateState() ?? promptInitialUpdateState
  const android = useAndroidVersion()
  // Takes a title that is already translated, or a plain name, and a version without its "v":
  // "1.2.3" is shown as "v1.2.3".
  const version = (title: string, text: string) => (
    <SettingsRow
      leftContent={<SettingsRowLabel title={title} />}
      rightContent={<span className="text-muted tabular-nums">v{text}</span>}
    />
  )
  // An Android version replaces the client version, since both name the installed application.
  // Until the plugin has answered, or if it fails, a native updater shows the client version from
  // the state instead.
  return (
    <div className="settings-rows">
      {version(t('server-version'), appVersion)}
      {android && version('Android', android)}
      {hasNativeUpdater() && !android && version(t('client-version'), state.currentVersion)}
      {hasNativeUpdater() && <UpdateRow state={state} />}
    </div>
  )
}

/** The installed version with its build, "1.2.3 (45)". */
function useAndroidVersion(): string | undefined {
  // Stays undefined outside Android, before the answer, and after a failed or malformed one, so a
  // truthiness test is enough for the caller.
  const [text, setText] = useState<string>()
  useEffect(() => {
    // The test sits inside the effect because hooks must run in the same order on each render.
    if (!isAndroid()) return
    callPlugin<{ version?: unknown; build?: unknown } | undefined>('QuenzoSystemBars', 'getAppInfo').then(
      (info) => {
        // The answer comes from native code, so its types are checked here at run time. The
        // strings "1.2.3" and "45" give "1.2.3 (45)", while a build sent as the number 45 leaves
        // the text undefined.
        if (typeof info?.version !== 'string' || typeof info.build !== 'string') return
        setText(`${info.version} (${info.build})`)
      },
      () => {},
    )
  }, [])
  return text
}
