import './listTools.css'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import type { SettingKey } from '../../contracts/settings/userConfig.ts'
import { feedConfig } from '../../notes/view/feedConfig.ts'
import { useWindowBand } from '../../notes/view/feedLayout.ts'
import {
  type NoteViewSettings,
  resolveViewSettings,
  type ViewKind,
  viewKindOf,
  viewSettingsKey,
} from '../../notes/view/viewSettings.ts'
import { clamp } from '../../platform/clamp.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { noteListKeyOf } from '../../stores/frame/noteListPaths.ts'
import { runWithToast } from '../../stores/notes/runWithToast.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Choices } from '../../ui/controls/fields/Choices.tsx'
import { Slider } from '../../ui/controls/fields/Slider.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { BackAwarePopover } from '../../ui/controls/floating/Popover.tsx'
import { BackAwareDrawer } from '../../ui/controls/panels/Drawer.tsx'
import { PanelBody } from '../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

/** Settings for how the current list looks: a popover, or on phones a sheet that opens by event. */
export function ViewOptions() {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const [isSheetOpen, setSheetOpen] = useState(false)
  useEffect(() => {
    const open = () => setSheetOpen(true)
    event.on('open-view-options', open)
    return () => event.off('open-view-options', open)
  }, [])

  if (isWide) {
    return (
      <BackAwarePopover
        align="start"
        sideOffset={10}
        className="view-options"
        aria-label={t('view-options')}
        trigger={
          <Button size="icon" variant="ghost" aria-label={t('view-options')}>
            <Icon icon="view" width={21} />
          </Button>
        }
      >
        <ViewOptionsPanel />
      </BackAwarePopover>
    )
  }
  return (
    <BackAwareDrawer
      isOpen={isSheetOpen}
      onOpenChange={setSheetOpen}
      placement="bottom"
      className="max-h-[72dvh]"
      aria-label={t('view-options')}
    >
      <PanelBody className="view-options pt-7">
        <ViewOptionsPanel sheet />
      </PanelBody>
    </BackAwareDrawer>
  )
}

/** The relative width of the bars that stand for the content widths, in per cent. */
const desktopWidthOptions = [
  { value: 860, bar: 42 },
  { value: 1120, bar: 58 },
  { value: 1440, bar: 76 },
  { value: 0, bar: 100 },
]
const mobileWidthOptions = [
  { value: 520, bar: 72 },
  { value: 640, bar: 88 },
  { value: 0, bar: 100 },
]

const titles = {
  note: 'note-view',
  all: 'all-view',
  quenzo: 'quenzo-view',
  trash: 'trash',
} satisfies Record<ViewKind, string>

export const ViewOptionsPanel = observer(function ViewOptionsPanel({ sheet = false }: { sheet?: boolean }) {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  const kind = viewKindOf(noteListKeyOf(pathname, new URLSearchParams(search)))
  const isMedium = useWindowBand() === 'medium'
  const config = feedConfig()
  const settings = resolveViewSettings(config, kind)
  const { singleColumnGrouping: grouping, forceArticleView } = settings
  const columnsKey = isMedium ? 'mediumDeviceCardColumns' : 'largeDeviceCardColumns'
  const columns = settings[columnsKey]
  const isNoteList = kind === 'note'
  const hasTimeline = columns === 1 || (sheet && !isMedium)

  const save = (change: Partial<NoteViewSettings>) => {
    const value = { ...resolveViewSettings(feedConfig(), kind), ...change }
    saveOption(viewSettingsKey(kind), value, `${kind} view settings`, Object.keys(change))
  }
  const pixels = (value: number) => t('pixels', { value: `${value}` })
  const widthOf = ({ value, bar }: { value: number; bar: number }) => ({
    value,
    title: value === 0 ? t('full-width') : pixels(value),
    label: <span className="width-bar" style={{ width: Math.max(10, bar * 0.28) }} />,
  })

  return (
    <>
      <div>
        <h2 className="font-semibold text-base">{t(titles[kind])}</h2>
        <p className="choice-hint">{t('view-settings-current-content-only')}</p>
      </div>
      {!sheet && (
        <Switch
          label={t('hide-desktop-editor')}
          hint={t('use-quick-create-button-instead')}
          isOn={Boolean(config?.hidePcEditor)}
          onChange={(isOn) => saveOption('hidePcEditor', isOn, 'view option: hidePcEditor')}
        />
      )}
      {!sheet && isNoteList && (
        <Switch
          label={t('force-article-view')}
          hint={t('force-article-view-description')}
          isOn={forceArticleView}
          onChange={(isOn) => save({ forceArticleView: isOn })}
        />
      )}
      {!sheet && isNoteList && forceArticleView && (
        <>
          <Switch
            label={t('show-automatic-cover')}
            hint={t('show-automatic-cover-description')}
            isOn={settings.showAutoArticleCover}
            onChange={(isOn) => save({ showAutoArticleCover: isOn })}
          />
          <SavedSlider
            label={t('card-height')}
            saved={settings.articleCardHeight}
            min={240}
            max={520}
            step={20}
            format={pixels}
            ends={[t('compact'), t('spacious')]}
            onSave={(articleCardHeight) => save({ articleCardHeight })}
          />
        </>
      )}
      {(!sheet || isMedium) && (
        <Choices
          label={t('content-width')}
          options={(sheet ? mobileWidthOptions : desktopWidthOptions).map(widthOf)}
          value={shownWidth(settings.maxHomePageWidth ?? 0, sheet)}
          onChange={(width) => save({ maxHomePageWidth: clamp(width, 0, 2400) })}
        />
      )}
      {!sheet && (
        <SavedSlider
          label={t('card-spacing')}
          saved={settings.cardGap}
          min={4}
          max={24}
          step={2}
          format={pixels}
          ends={[t('compact'), t('loose')]}
          onSave={(cardGap) => save({ cardGap })}
        />
      )}
      {hasTimeline && (
        <>
          <Choices
            label={
              <span className="filter-label">
                <Icon icon="tabler:timeline" width={18} />
                {t(sheet ? 'timeline' : 'single-column-style')}
              </span>
            }
            options={[
              { value: 'none', label: t('continuous') },
              { value: 'day', label: t('by-day') },
              { value: 'week', label: t('by-week') },
            ]}
            value={grouping}
            onChange={(singleColumnGrouping) => save({ singleColumnGrouping })}
          />
          {grouping !== 'none' && (
            <p className="choice-hint">{t('cards-grouped-along-timeline', { unit: t(grouping) })}</p>
          )}
          {grouping !== 'none' && !forceArticleView && (
            <Switch
              label={`${t('timeline')} · ${t('quick-select')}`}
              isOn={settings.showTimelineNavigator}
              onChange={(showTimelineNavigator) => save({ showTimelineNavigator })}
            />
          )}
        </>
      )}
      {(!sheet || isMedium) && (
        <Slider
          label={t('card-columns')}
          value={clamp(columns, 1, sheet ? 2 : 4)}
          min={1}
          max={sheet ? 2 : 4}
          marks={sheet ? [1, 2] : [1, 2, 3, 4]}
          onChange={(next) => next !== columns && save({ [columnsKey]: next })}
        />
      )}
      <Choices
        label={t('sort-by')}
        options={[
          { value: 'updatedAt', label: t('updated-at') },
          { value: 'createdAt', label: t('created-at') },
        ]}
        value={settings.isOrderByCreateTime ? 'createdAt' : 'updatedAt'}
        onChange={(sortBy) => save({ isOrderByCreateTime: sortBy === 'createdAt' })}
      />
    </>
  )
})

/** Reports a failure, after which the old value is restored. `name` is for the log. */
function saveOption(key: SettingKey, value: unknown, name: string, options?: string[]) {
  const saving = saveSetting(key, value, { options })
  saving.catch((error) => console.error(`Failed to save ${name}`, error))
  void runWithToast(saving, { autoAlert: false })
}

/** Phones offer fewer widths: all others are shown as the full width. */
const shownWidth = (width: number, sheet: boolean) =>
  sheet && !mobileWidthOptions.some(({ value }) => value === width) ? 0 : width

type SavedSliderProps = Omit<React.ComponentProps<typeof Slider>, 'value' | 'onChange' | 'onCommit'> & {
  saved: number
  onSave: (value: number) => void
}

/** Saves when the drag ends. */
function SavedSlider({ saved, onSave, ...slider }: SavedSliderProps) {
  const [value, setValue] = useState(saved)
  const [lastSaved, setLastSaved] = useState(saved)
  if (lastSaved !== saved) {
    setLastSaved(saved)
    setValue(saved)
  }
  return <Slider {...slider} value={value} onChange={setValue} onCommit={onSave} />
}
