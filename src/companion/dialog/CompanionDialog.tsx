/*
 * Lays out the companion dialog: a banner, the tabs, an optional guide message and the section of
 * the current tab. CompanionDialog holds only the tab and the species chosen on the map, while the
 * companions' data and the callbacks that change it come in as props and go on to Section. Until
 * that data is there, Section shows a waiting or failure message whichever tab is selected.
 * Choosing a species on the map leads back to the codex, which then starts with it.
 */
import './dialog.css'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { CompanionPreferences, CompanionState, SpeciesId } from '../../contracts/companion/companion.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { textIn } from '../../texts/textPair.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { PanelTitle } from '../../ui/controls/panels/Panel.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { CompanionGuide } from '../CompanionProvider.tsx'
import { worldAssetUrl } from '../catalogue/mediaUrls.ts'
import { CompanionCodex } from '../codex/CompanionCodex.tsx'
import { CompanionSettings } from '../settings/CompanionSettings.tsx'
import { CompanionStory } from './CompanionStory.tsx'
import { HabitatMap } from './HabitatMap.tsx'

interface CompanionDialogProps {
  isOpen: boolean
  /**
   * If set, its message and a button to continue the tour appear between the tabs and the section.
   */
  guide?: CompanionGuide
  onClose: () => void
  locale: string
  /**
   * Undefined until the companions have been loaded.
   */
  state?: CompanionState
  /** Set if loading the companions has failed. */
  onRetry?: () => void
  /** Whether a change is being saved. */
  pending: boolean
  onAdopt: (speciesId: SpeciesId) => void
  onSetActive: (adoptionId: string) => void
  /**
   * Takes only the preferences that change, not the whole set.
   */
  onUpdatePreferences: (change: Partial<CompanionPreferences>) => void
  onUpdateThresholds: (adoptionId: string, thresholds: number[]) => void
}

/**
 * The constant assertion keeps the ids as literal types, from which Tab is derived. A new entry
 * here also needs a case in Section, which would otherwise render nothing for it.
 */
const tabs = [
  { id: 'codex', icon: 'bookmark', label: { en: 'Companion Codex', zh: '萌伴图鉴' } },
  { id: 'story', icon: 'ai-flat', label: { en: 'Story', zh: '星球故事' } },
  { id: 'map', icon: 'compass', label: { en: 'Map', zh: '栖息地图' } },
  { id: 'settings', icon: 'settings', label: { en: 'Settings', zh: '设置' } },
] as const

/**
 * Works out as 'codex' | 'story' | 'map' | 'settings'.
 */
type Tab = (typeof tabs)[number]['id']

/** The dialog's layout: its sections, and the navigation between them. */
export const CompanionDialog = observer(function CompanionDialog(props: CompanionDialogProps) {
  const { isOpen, guide, onClose, locale } = props
  const text = textIn(locale)
  const [tab, setTab] = useState<Tab>('codex')
  // Undefined until a species is picked on the map. It outlives a change of tab, so the codex
  // starts with the same species when it is opened again.
  const [chosen, setChosen] = useState<SpeciesId>()

  // React applies both updates in one render, so the codex mounts with the new species already
  // chosen.
  function showSpecies(speciesId: SpeciesId) {
    setChosen(speciesId)
    setTab('codex')
  }
  return (
    <>
      <SketchEdge />
      <BackAwareModal
        isOpen={isOpen}
        onOpenChange={(next) => {
          // The parent controls isOpen, so only a request to close is passed on.
          if (!next) onClose()
        }}
        size="full"
        placement="center"
        backdrop="blur"
        className="light companion-dialog"
        classNames={{ wrapper: 'companion-dialog-wrapper' }}
        data-onboarding-target="companions-dialog"
        // All texts of the dialog are in English or Chinese.
        dir="ltr"
      >
        <header
          className="companion-banner"
          style={{ backgroundImage: `url("${worldAssetUrl('codex-banner.jpg')}")` }}
        >
          <PanelTitle className="companion-title">
            {text({ en: 'Companion Codex', zh: '萌伴图鉴' })}
          </PanelTitle>
        </header>
        <nav className="companion-tabs" aria-label={text({ en: 'Companion sections', zh: '萌伴栏目' })}>
          {tabs.map(({ id, icon, label }) => (
            <button
              key={id}
              type="button"
              aria-current={id === tab ? 'page' : undefined}
              onClick={() => setTab(id)}
            >
              <IconlyFlatIcon name={icon} width={18} />
              <span>{text(label)}</span>
            </button>
          ))}
        </nav>
        {guide && (
          <div className="companion-guide">
            <p>{guide.message}</p>
            <Button variant="primary" size="sm" onClick={guide.onContinue}>
              {text({ en: 'Continue tour', zh: '继续引导' })}
            </Button>
          </div>
        )}
        {/* The key resets the scroll position for each section. */}
        <div key={tab} className="companion-body">
          <Section {...props} tab={tab} chosen={chosen} onChoose={showSpecies} />
        </div>
      </BackAwareModal>
    </>
  )
})

interface SectionProps extends CompanionDialogProps {
  tab: Tab
  /** The species chosen on the map. */
  chosen?: SpeciesId
  /**
   * Receives showSpecies, which changes the tab as well as the chosen species.
   */
  onChoose: (speciesId: SpeciesId) => void
}

/**
 * An observer of its own, because it reads the user's names from UserStore: a new nickname then
 * re-renders the section without the dialog around it.
 */
const Section = observer(function Section({ tab, chosen, onChoose, ...dialog }: SectionProps) {
  // The rest object holds the dialog's own props. The three that belong to Section have been taken
  // out.
  const { locale, state, pending, onRetry } = dialog
  const text = textIn(locale)
  const user = RootStore.Get(UserStore)
  // Without data, onRetry tells a failure from loading: if it is set, the message changes and a
  // button to try again appears. Once there is data, onRetry is ignored, so a failed reload
  // doesn't take the section away.
  if (!state) {
    return (
      <div className="companion-waiting" role="status">
        <p>
          {onRetry
            ? text({ en: 'Your companions could not be found.', zh: '没有找到萌伴。' })
            : text({ en: 'Looking for companions…', zh: '正在寻找萌伴…' })}
        </p>
        {onRetry && <Button onClick={onRetry}>{text({ en: 'Try again', zh: '再试一次' })}</Button>}
      </div>
    )
  }
  // Each Tab has its case, so no default is needed.
  switch (tab) {
    case 'codex':
      // The key remounts the codex when another species is chosen, so that it starts afresh from
      // the new initialId. The owner's name falls back from the nickname to the name and then to
      // "you"; the || operator skips empty names as well as missing ones.
      return (
        <CompanionCodex
          key={chosen}
          locale={locale}
          adoptions={state.adoptions}
          initialId={chosen}
          ownerName={user.nickname || user.name || text({ en: 'you', zh: '你' })}
          canAdopt={state.canAdopt}
          pending={pending}
          onAdopt={dialog.onAdopt}
          onSetActive={dialog.onSetActive}
        />
      )
    case 'story':
      return <CompanionStory locale={locale} />
    case 'map':
      // Picking a species here unmounts the map, since the tab changes to the codex.
      return <HabitatMap locale={locale} onSelect={onChoose} />
    case 'settings':
      // There may be no active adoption. A null is turned into undefined, the form in which the
      // settings receive a missing one.
      return (
        <CompanionSettings
          locale={locale}
          preferences={state.preferences}
          adoption={state.activeAdoption ?? undefined}
          pending={pending}
          onUpdate={dialog.onUpdatePreferences}
          onUpdateThresholds={dialog.onUpdateThresholds}
        />
      )
  }
})

/** An SVG filter that makes straight edges look hand-drawn. */
const SketchEdge = () => (
  <svg aria-hidden className="companion-filter">
    <filter id="companion-sketch-edge" colorInterpolationFilters="sRGB">
      <feTurbulence type="turbulence" baseFrequency="0.012" numOctaves="1" seed="2" result="noise" />
      <feDisplacementMap
        in="SourceGraphic"
        in2="noise"
        scale="1.5"
        xChannelSelector="R"
        yChannelSelector="G"
      />
    </filter>
  </svg>
)
