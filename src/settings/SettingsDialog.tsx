import { observer } from 'mobx-react-lite'
import { OwnAvatar } from '../people/OwnAvatar.tsx'
import { userName } from '../people/userName.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { PageModal } from '../ui/controls/panels/Modal.tsx'
import { IconlyFlatIcon } from '../ui/icons/IconlyFlatIcon.tsx'
import { SettingsSearchField } from './SettingsSearchField.tsx'
import type { SettingsFrameProps } from './settingsFrame.ts'

/** Settings on wide screens: a tab list beside the selected tab. */
export const SettingsDialog = observer(function SettingsDialog({
  navigation,
  selected,
  groups,
  search,
}: SettingsFrameProps) {
  const { t } = useTranslation()
  return (
    <PageModal
      className="settings-dialog"
      aria-label={t('settings')}
      placement="center"
      onOpenChange={() => void navigation.close()}
    >
      <div className="settings-side">
        <div className="settings-person">
          <OwnAvatar size={36} />
          <bdi className="min-w-0 truncate">{userName()}</bdi>
        </div>
        <SettingsSearchField {...search} />
        <nav className="settings-list" aria-label={t('settings')}>
          {groups.length === 0 && <p className="settings-nothing">{t('no-search-results')}</p>}
          {groups.map(({ label, tabs }) => (
            <section key={label} aria-labelledby={label}>
              <h2 id={label}>{t(label)}</h2>
              {tabs.map(({ key, title, icon }) => (
                <button
                  key={key}
                  type="button"
                  aria-current={key === selected?.key ? 'page' : undefined}
                  onClick={() => void navigation.select(key)}
                >
                  <IconlyFlatIcon name={icon} sourceIcon={`settings:${key}`} width={18} animate />
                  {t(title)}
                </button>
              ))}
            </section>
          ))}
        </nav>
      </div>
      {/* The key includes the scrolled box: each tab begins at its top. */}
      <div key={selected?.key + navigation.visit} className="settings-content">
        <div className="settings-column">{selected?.component}</div>
      </div>
    </PageModal>
  )
})
