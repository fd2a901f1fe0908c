import { observer } from 'mobx-react-lite'
import { type ComponentProps, useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { featureKeyForPath } from '../../screens/pages.tsx'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import type { RouterItem } from '../../stores/frame/navigationItems.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { PageLink } from '../../ui/controls/PageLink.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { navigationIconName } from '../../ui/icons/iconTables.ts'
import { NavigationIcon } from '../../ui/icons/NavigationIcon.tsx'
import { motionTransition, transitionStyle } from '../../ui/overlays/motion/motionTransition.ts'
import { useReducedMotionSnapshot } from '../../ui/useReducedMotionSnapshot.ts'
import { useFeatureExposure } from '../layout/useFeatureExposure.ts'
import { LiquidNavBackground } from './LiquidNavBackground.tsx'

/** The user's own items at the bottom of phones, unless the bar is switched off. */
export const BottomBar = observer(function BottomBar({ onItemClick }: { onItemClick?: () => void }) {
  const location = useLocation()
  const base = RootStore.Get(BaseStore)
  const items = base.visibleMobileNavItems
  if (userSettings.value?.isHiddenMobileBar || items.length === 0) return null
  const active = items.find((item) => base.isSideBarActive(location, item))
  return <Bar items={items} active={active} onItemClick={onItemClick} />
})

interface BarProps {
  /** The assistant's item, if any, is the first or the last. */
  items: readonly RouterItem[]
  active: RouterItem | undefined
  onItemClick?: () => void
}

/** The bottom navigation of phones. On the assistant's page it turns into the dock for its composer. */
export function Bar({ items, active, onItemClick }: BarProps) {
  const { t } = useTranslation()
  const reducedMotion = useReducedMotionSnapshot()
  const ai = items.find(({ title }) => title === 'ai')
  const isAiActive = ai !== undefined && active === ai
  const isAiFirst = ai !== undefined && items[0] === ai
  const state = useDockState(isAiActive)

  return (
    <nav
      className="bottom-bar"
      aria-label={t('menu')}
      data-liquid-state={state}
      data-ai-active={isAiActive || undefined}
      data-ai-first={isAiFirst || undefined}
    >
      {isAiActive && <div data-mobile-ai-attachment-layer className="bottom-bar-attachments" />}
      <LiquidNavBackground
        className="bottom-bar-background"
        split={isAiActive}
        circleSide={isAiFirst ? 'right' : 'left'}
        reducedMotion={reducedMotion}
      />
      <div className="bottom-bar-layer bottom-bar-entries" inert={isAiActive}>
        <BarEntries
          items={items}
          active={active}
          isReturning={state === 'leaving'}
          onItemClick={onItemClick}
        />
      </div>
      {ai && (
        <div className="bottom-bar-layer bottom-bar-dock" inert={!isAiActive}>
          <AiDock backItem={items.find((item) => item !== ai)} onItemClick={onItemClick} />
        </div>
      )}
    </nav>
  )
}

/** Milliseconds between bar and dock. */
const transitionTime = 560

function useDockState(isAiActive: boolean): 'entering' | 'active' | 'leaving' | 'idle' {
  const reducedMotion = useReducedMotionSnapshot()
  const [wasActive, setWasActive] = useState(isAiActive)
  const [isTransitioning, setTransitioning] = useState(false)
  if (wasActive !== isAiActive) {
    setWasActive(isAiActive)
    setTransitioning(!reducedMotion)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: restarts the timer when people turn back half-way
  useEffect(() => {
    if (!isTransitioning) return
    const timer = setTimeout(() => setTransitioning(false), transitionTime)
    return () => clearTimeout(timer)
  }, [isTransitioning, isAiActive])

  if (isTransitioning) return isAiActive ? 'entering' : 'leaving'
  return isAiActive ? 'active' : 'idle'
}

const movements = {
  chosen: transitionStyle(motionTransition('responsive', { bounce: 0.12 })),
  returning: transitionStyle(motionTransition('gesture', { duration: 0.62, bounce: 0.28 })),
}

/** What the tour points at. */
const tourTargets = new Map([
  ['/notes', 'notes-nav'],
  ['/ai', 'ai-nav'],
])

interface BarEntriesProps {
  items: readonly RouterItem[]
  active: RouterItem | undefined
  isReturning: boolean
  onItemClick?: () => void
}

function BarEntries({ items, active, isReturning, onItemClick }: BarEntriesProps) {
  const { t } = useTranslation()
  return items.map((item) => (
    <NavLink
      key={item.title}
      to={item.href}
      aria-label={t(item.title)}
      aria-current={item === active ? 'page' : undefined}
      className="bottom-bar-entry"
      data-onboarding-target={tourTargets.get(item.href)}
      onClick={onItemClick}
    >
      {item === active && (
        <span
          className="bottom-bar-chosen"
          data-returning={isReturning || undefined}
          style={movements[isReturning ? 'returning' : 'chosen']}
        />
      )}
      <BarIcon item={item} active={item === active} />
    </NavLink>
  ))
}

const orbMovement = transitionStyle(motionTransition('gesture', { duration: 0.62, bounce: 0.46 }))
const pillMovement = transitionStyle(motionTransition('gesture', { duration: 0.62, bounce: 0.44 }))

interface AiDockProps {
  /** The page behind the round button; none if the assistant is the bar's only item. */
  backItem: RouterItem | undefined
  onItemClick?: () => void
}

/** The assistant's page renders its composer into the pill with a portal. */
function AiDock({ backItem, onItemClick }: AiDockProps) {
  const { t } = useTranslation()
  return (
    <>
      {backItem && (
        <NavLink
          to={backItem.href}
          aria-label={`${t('menu')} · ${t(backItem.title)}`}
          className="bottom-bar-orb"
          style={orbMovement}
          onClick={onItemClick}
        >
          <BarIcon item={backItem} active playOnInteraction={false} />
        </NavLink>
      )}
      <div data-mobile-ai-dock className="bottom-bar-pill" style={pillMovement}>
        <span aria-hidden="true" className="bottom-bar-stand-in">
          <IconlyFlatIcon name="add" width={20} />
          <span className="min-w-0 flex-1 truncate">{t('message')}</span>
          <span className="grid size-8 place-items-center rounded-full bg-primary text-primary-foreground">
            <IconlyFlatIcon name="arrow-up" width={18} />
          </span>
        </span>
      </div>
    </>
  )
}

export function NavLink({ onClick, ...link }: ComponentProps<typeof PageLink>) {
  const { ref, onClick: countClick } = useFeatureExposure(featureKeyForPath(link.to), 'mobile_nav')
  return (
    <PageLink
      {...link}
      ref={ref}
      onClick={(event) => {
        countClick()
        onClick?.(event)
      }}
    />
  )
}

interface BarIconProps {
  item: RouterItem
  active: boolean
  playOnInteraction?: boolean
}

function BarIcon({ item, active, playOnInteraction }: BarIconProps) {
  const name = navigationIconName(item.title)
  if (!name) return <Icon icon={item.icon} width={24} />
  return <NavigationIcon name={name} active={active} size={24} playOnInteraction={playOnInteraction} />
}
