import './appToolbar.css'
import { observer } from 'mobx-react-lite'
import { useId, useRef, useState } from 'react'
import { ContributionIcon } from '../../apps/contributions/ContributionIcon.tsx'
import { ContributionTitle } from '../../apps/contributions/ContributionTitle.tsx'
import { prefetchContribution } from '../../apps/contributions/prefetchContribution.ts'
import { entryMark } from '../../apps/marks/marketplaceAppMark.ts'
import { appWindows } from '../../apps/windows/AppWindowStore.ts'
import { openToolbarView } from '../../apps/windows/openToolbarView.ts'
import type { RunningView } from '../../apps/windows/runningViews.ts'
import { useToolbarViews } from '../../apps/windows/toolbarViews.ts'
import { usePlayingApp } from '../../apps/windows/usePlayingApp.ts'
import { listFilter } from '../../stores/notes/listFilter.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { classes } from '../../ui/controls/classes.ts'
import {
  BackAwareDropdown,
  DropdownMenuItem,
  DropdownMenuSeparator,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { NoteFilterPopover } from './NoteFilterPopover.tsx'

interface AppToolbarProps {
  /** The search, which has a button of its own on wide screens. */
  includeMobileUtilities?: boolean
  /** The filter and the view options, which have theirs there too. */
  includeListTools?: boolean
}

/** Opens the Apps that belong to no page. Shows which of them are playing. */
export const AppToolbar = observer(function AppToolbar({
  includeMobileUtilities = false,
  includeListTools = false,
}: AppToolbarProps) {
  const { t } = useTranslation()
  const button = useRef<HTMLButtonElement>(null)
  const [isFilterOpen, setFilterOpen] = useState(false)
  const apps = useToolbarViews()
  const playing = usePlayingApp(apps)
  if (!includeMobileUtilities && apps.length === 0) return null

  const isFiltered = includeListTools && listFilter.get() !== null
  const utilities: { label: string; icon: string; isOn?: boolean; run: () => void }[] = [
    { label: 'search', icon: 'lets-icons:search', run: () => event.emit('open-global-search') },
  ]
  if (includeListTools) {
    utilities.push(
      {
        label: isFiltered ? 'filter-active' : 'filter',
        icon: 'solar:filter-bold',
        isOn: isFiltered,
        run: () => setFilterOpen(true),
      },
      { label: 'view-options', icon: 'view', run: () => event.emit('open-view-options') },
    )
  }
  const name = t(apps.length > 0 ? 'plugin' : 'more')
  const shown = apps.find(({ item }) => item.appId === playing)?.item
  const mark = shown && entryMark(shown)
  return (
    <>
      <BackAwareDropdown
        align="end"
        aria-label={name}
        trigger={
          <Button
            ref={button}
            size="icon"
            variant={appWindows.open.size > 0 ? 'secondary' : 'ghost'}
            className={classes('app-toolbar-button', isFiltered && 'text-primary-text')}
            aria-label={name}
            title={name}
            data-app-discovery-target="app/toolbar"
          >
            <span key={playing} className="app-toolbar-sign">
              {mark ? <img src={mark} alt="" className="size-6" /> : <Icon icon="tabler:dots" width={22} />}
            </span>
          </Button>
        }
      >
        {includeMobileUtilities &&
          utilities.map(({ label, icon, isOn, run }) => (
            <DropdownMenuItem key={label} onClick={run}>
              <MenuItemLabel
                icon={<Icon icon={icon} width={18} className={classes(isOn && 'text-primary-text')} />}
                label={t(label)}
              />
            </DropdownMenuItem>
          ))}
        {includeMobileUtilities && apps.length > 0 && <DropdownMenuSeparator />}
        {apps.map((app) => (
          <AppItem key={app.item.key} app={app} />
        ))}
      </BackAwareDropdown>
      {includeListTools && (
        <NoteFilterPopover anchor={button} isOpen={isFilterOpen} onOpenChange={setFilterOpen} />
      )}
    </>
  )
})

/** Opens an App. While it is open, a second item closes it: some Apps have no button for that. */
const AppItem = observer(function AppItem({ app }: { app: RunningView }) {
  const { t, language } = useTranslation()
  const { item, loaded, title } = app
  const titleId = useId()
  const closeId = useId()
  const mark = entryMark(item)
  return (
    <div className="app-toolbar-item" data-playing={appWindows.states.get(item.key)?.playing || undefined}>
      <DropdownMenuItem
        // The pointer brings the focus as well. What fails now is tried again when the App opens.
        onFocus={() => !loaded && prefetchContribution(item, language).catch(() => undefined)}
        onClick={() => void openToolbarView(app, language)}
      >
        <MenuItemLabel
          icon={mark ? <img src={mark} alt="" className="size-5" /> : <ContributionIcon item={item} />}
          label={
            <span id={titleId}>
              <ContributionTitle item={item} developmentTitle={title} />
            </span>
          }
        />
      </DropdownMenuItem>
      {appWindows.open.has(item.key) && (
        <DropdownMenuItem
          aria-labelledby={`${closeId} ${titleId}`}
          onClick={() => appWindows.close(item.key)}
        >
          <span id={closeId} title={t('close')} className="app-toolbar-close">
            <span className="sr-only">{t('close')}</span>
            <Icon icon="close" width={16} />
          </span>
        </DropdownMenuItem>
      )}
    </div>
  )
})
