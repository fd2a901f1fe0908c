import './walk.css'
import { type CSSProperties, useCallback, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { inlineKey } from '../../platform/inlinePosition.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useLeaveWithPage } from '../../ui/controls/back/useLeaveWithPage.ts'
import { useModal, useOverlayKeys } from '../../ui/controls/back/useModal.ts'
import { useOverlayBack } from '../../ui/controls/back/useOverlayBack.tsx'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { cardAt, turn } from './deck.ts'
import { EmptyStage, FailedStage, LoadingStage } from './quietStages.tsx'
import { type Point, Reveal } from './Reveal.tsx'
import { SkinHeading } from './skins/SkinHeading.tsx'
import { SkinMenu } from './skins/SkinMenu.tsx'
import { SkinScene } from './skins/SkinScene.tsx'
import { SkinScope } from './skins/SkinScope.tsx'
import { defaultWalkSkin, type WalkSkin } from './skins/walkSkins.ts'
import { springs, timingOf } from './springs.ts'
import { TimeMenu } from './TimeMenu.tsx'
import { useDeckWheel } from './useDeckWheel.ts'
import { useWalk } from './useWalk.ts'
import { WalkStage } from './WalkStage.tsx'

interface RandomWalkExperienceProps {
  /** Where the walk opens, in pixels of the viewport. */
  origin: Point
  /** Called once the walk has closed. */
  onClose: () => void
}

/** The user's notes as a deck of cards, over the whole page. */
export function RandomWalkExperience({ origin, onClose }: RandomWalkExperienceProps) {
  const { t } = useTranslation()
  const layer = useRef<HTMLDivElement>(null)
  const [phase, setPhase] = useState<'opening' | 'ready' | 'closing'>('opening')
  const [skin, setSkin] = useState<WalkSkin>(defaultWalkSkin)
  const walk = useWalk(phase === 'opening')
  const { deck, setDeck } = walk
  const current = deck && cardAt(deck)
  const isClosing = phase === 'closing'

  const close = useCallback(() => setPhase('closing'), [])
  const isTopmost = useOverlayBack(!isClosing, close)
  const step = (by: 1 | -1) => setDeck((now) => turn(now, by))
  useModal(layer, !isClosing)
  useOverlayKeys(!isClosing, isTopmost, (event) => {
    if (event.key === 'Escape') close()
    const by = turningKeys.get(inlineKey(event.key))
    if (by && !isForControl(event)) step(by)
  })
  useDeckWheel(layer, () => isTopmost(false), step)
  useStillPage()
  useLeaveWithPage(close)

  return createPortal(
    <SkinScope
      skin={skin}
      ref={layer}
      className="walk"
      data-phase={phase}
      role="dialog"
      aria-modal="true"
      aria-label={t('random-walk')}
      tabIndex={-1}
      inert={isClosing}
      style={layerStyle}
    >
      <Reveal origin={origin} isClosing={isClosing} onOpened={() => setPhase('ready')} onClosed={onClose} />
      <div className="walk-content">
        <SkinScene skin={skin} />
        <header className="walk-head">
          <SkinHeading skin={skin} />
          <div className="walk-menus">
            <TimeMenu range={walk.range} shownRange={walk.foundRange} onChange={walk.choose} />
            <SkinMenu
              skin={skin}
              onChange={(chosen) => {
                setSkin(chosen)
                setDeck((now) => ({ ...now, position: 0 }))
              }}
            />
          </div>
          <button
            type="button"
            className="icon-button walk-close"
            aria-label={t('close-random-walk')}
            onClick={close}
          >
            <Icon icon="tabler:x" width={20} />
            <ControlTooltip delay={350} side="bottom">
              {t('close-random-walk')}
            </ControlTooltip>
          </button>
        </header>
        {deck && current && <WalkStage deck={deck} current={current} setDeck={setDeck} />}
        {deck && !current && <EmptyStage range={walk.range} />}
        {!deck && walk.hasFailed && <FailedStage isLoading={walk.isLoading} onRetry={walk.retry} />}
        {!deck && !walk.hasFailed && <LoadingStage />}
      </div>
    </SkinScope>,
    document.body,
  )
}

/** For the transitions of floating cards. */
const layerStyle: CSSProperties & Record<'--walk-spring', string> = {
  '--walk-spring': timingOf(springs.floatingCard).easing,
}

const turningKeys = new Map<string, 1 | -1>([
  ['ArrowLeft', -1],
  ['ArrowRight', 1],
])

/** With a modifier the arrow keys are the browser's, and players and fields have a use for them too. */
const isForControl = ({ target, altKey, ctrlKey, metaKey, shiftKey }: KeyboardEvent): boolean =>
  altKey ||
  ctrlKey ||
  metaKey ||
  shiftKey ||
  (target instanceof Element && target.closest('input, textarea, audio, video, [role="slider"]') !== null)

/** The page below does not scroll meanwhile. */
function useStillPage() {
  useEffect(() => {
    const { style } = document.body
    const { overflow } = style
    style.overflow = 'hidden'
    return () => {
      style.overflow = overflow
    }
  }, [])
}
