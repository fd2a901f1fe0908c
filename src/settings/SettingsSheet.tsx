import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { OwnAvatar } from '../people/OwnAvatar.tsx'
import { userName } from '../people/userName.ts'
import { RootStore } from '../stores/RootStore.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { IconButton } from '../ui/controls/buttons/IconButton.tsx'
import { IconlyFlatIcon } from '../ui/icons/IconlyFlatIcon.tsx'
import { DialogStandaloneStore } from '../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { useDrawerSwipe } from '../ui/overlays/drawer/useDrawerSwipe.ts'
import { MobileFluidSheet } from '../ui/overlays/sheet/MobileFluidSheet.tsx'
import { SettingsSheetTitle } from '../ui/settings/SettingsSheetTitle.ts'
import { SettingsSearchField } from './SettingsSearchField.tsx'
import type { SettingsFrameProps } from './settingsFrame.ts'

/** Settings on phones: either the tab list or one tab. */
export const SettingsSheet = observer(function SettingsSheet(props: SettingsFrameProps) {
  const { navigation, selected } = props
  const { t } = useTranslation()
  const title = t(selected?.title ?? 'settings')
  const heading = useRef<HTMLHeadingElement>(null)
  const [lastTab, setLastTab] = useState(selected?.key)
  if (selected && selected.key !== lastTab) setLastTab(selected.key)
  useDrawerSwipe({
    enabled: selected !== undefined,
    open: false,
    onChange: () => void navigation.showList(),
    surface: '[data-mobile-settings]',
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a screen reader announces each tab that opens
  useEffect(() => heading.current?.focus({ preventScroll: true }), [selected?.key])

  return (
    <MobileFluidSheet
      key={selected?.key ?? 'list'}
      layer="page"
      isOpen
      ariaLabel={title}
      compactMaxRatio={selected ? 0.9 : 0.86}
      dismissBlocked={RootStore.Get(DialogStandaloneStore).isOpen}
      onOpenChange={() => void navigation.close()}
      onBack={selected && (() => void navigation.showList())}
    >
      <div data-mobile-settings className="settings-sheet">
        {selected ? (
          <>
            <header className="settings-sheet-head">
              <IconButton
                tooltip="back"
                icon="tabler:chevron-left"
                size={22}
                containerSize={40}
                onClick={() => void navigation.showList()}
              />
              <h1 ref={heading} tabIndex={-1}>
                {title}
              </h1>
            </header>
            <SettingsSheetTitle value={title}>
              <div key={navigation.visit} className="settings-column">
                {selected.component}
              </div>
            </SettingsSheetTitle>
          </>
        ) : (
          <>
            <h1 ref={heading} tabIndex={-1} className="sr-only">
              {title}
            </h1>
            <SettingsList {...props} lastTab={lastTab} />
          </>
        )}
      </div>
    </MobileFluidSheet>
  )
})

interface SettingsListProps extends SettingsFrameProps {
  /** The tab that people come back from. */
  lastTab: string | undefined
}

const SettingsList = observer(function SettingsList(props: SettingsListProps) {
  const { navigation, groups, search, lastTab } = props
  const { t } = useTranslation()
  return (
    <>
      <SettingsSearchField {...search} />
      {!search.query && (
        <button type="button" className="settings-profile" onClick={() => void navigation.select('basic')}>
          <OwnAvatar size={48} />
          <span className="min-w-0 flex-1">
            <bdi className="block truncate font-semibold">{userName()}</bdi>
            <span className="text-muted text-sm">{t('basic-information')}</span>
          </span>
          <Chevron />
        </button>
      )}
      {groups.map(({ label, tabs }) => (
        <section key={label} aria-labelledby={label} className="settings-group">
          <h2 id={label}>{t(label)}</h2>
          <div>
            {tabs.map(({ key, title, icon }) => (
              <button
                key={key}
                type="button"
                className="settings-item"
                data-initial-focus={key === lastTab || undefined}
                onClick={() => void navigation.select(key)}
              >
                <IconlyFlatIcon name={icon} width={20} animate className="text-muted" />
                <span className="flex-1">{t(title)}</span>
                <Chevron />
              </button>
            ))}
          </div>
        </section>
      ))}
      <p role="status" className="settings-nothing">
        {groups.length === 0 && t('no-search-results')}
      </p>
    </>
  )
})

const Chevron = () => <IconlyFlatIcon name="chevron-right" width={16} className="text-muted" />
