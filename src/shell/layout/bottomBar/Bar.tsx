import { type ComponentProps, useEffect, useState } from 'react'
import type { RouterItem } from '../../../stores/frame/navigationItems.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { PageLink } from '../../../ui/controls/PageLink.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import { navigationIconName } from '../../../ui/icons/iconTables.ts'
import { NavigationIcon } from '../../../ui/icons/NavigationIcon.tsx'
import { useReducedMotionSnapshot } from '../../../ui/icons/useReducedMotionSnapshot.ts'
import { motionTransition } from '../../../ui/overlays/motion/motionTransition.ts'
import { transitionStyle } from '../../../ui/overlays/motion/transitionStyle.ts'
import { featureKeyForPath } from '../../root/featureKeyForPath.ts'
import { useFeatureExposure } from '../useFeatureExposure.ts'
import { LiquidNavBackground } from './LiquidNavBackground.tsx'

interface BarProps {
  /** The assistant's entry, if there is one, stands first or last. */
  items: readonly RouterItem[]
  active: RouterItem | undefined
  onItemClick?: () => void
}

/** The entries at the bottom of phones. On the assistant's page they give way to its dock. */
export function Bar({ items, active, onItemClick }: BarProps) {
  const { t } = useTranslation()
  const reducedMotion = useReducedMotionSnapshot()
  const ai = items.find(({ title }) => title === 'ai')
  const isAiActive = ai !== undefined && active === ai
  const isAiFirst = ai !== undefined && items[0] === ai
  const state = useAiPassage(isAiActive)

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
          <AiDock wayBack={items.find((item) => item !== ai)} onItemClick={onItemClick} />
        </div>
      )}
    </nav>
  )
}

/** Milliseconds that the bar takes to turn into the assistant's dock, and back. */
const passageTime = 560

/** Where the bar is on its way between entries and dock. */
function useAiPassage(isAiActive: boolean): 'entering' | 'active' | 'leaving' | 'idle' {
  const reducedMotion = useReducedMotionSnapshot()
  const [wasActive, setWasActive] = useState(isAiActive)
  const [isUnderWay, setUnderWay] = useState(false)
  if (wasActive !== isAiActive) {
    setWasActive(isAiActive)
    setUnderWay(!reducedMotion)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: who turns round on the way needs the whole time again
  useEffect(() => {
    if (!isUnderWay) return
    const timer = setTimeout(() => setUnderWay(false), passageTime)
    return () => clearTimeout(timer)
  }, [isUnderWay, isAiActive])

  if (isUnderWay) return isAiActive ? 'entering' : 'leaving'
  return isAiActive ? 'active' : 'idle'
}

const movements = {
  /** To another entry of the bar. */
  chosen: transitionStyle(motionTransition('responsive', { bounce: 0.12 })),
  /** Out of the assistant's dock. */
  returning: transitionStyle(motionTransition('gesture', { duration: 0.62, bounce: 0.28 })),
}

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
  /** Where the round button leads back to: none when the assistant is the bar's only entry. */
  wayBack: RouterItem | undefined
  onItemClick?: () => void
}

/** What the bar is on the assistant's page. That page finds the pill and puts the field for messages into it. */
function AiDock({ wayBack, onItemClick }: AiDockProps) {
  const { t } = useTranslation()
  return (
    <>
      {wayBack && (
        <NavLink
          to={wayBack.href}
          aria-label={`${t('menu')} · ${t(wayBack.title)}`}
          className="bottom-bar-orb"
          style={orbMovement}
          onClick={onItemClick}
        >
          <BarIcon item={wayBack} active playOnInteraction={false} />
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

/** A link whose use is counted where it leads to a feature. */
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
