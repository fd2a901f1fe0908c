import type { RouterItem } from '../../../stores/frame/navigationItems.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useReducedMotionSnapshot } from '../../../ui/icons/useReducedMotionSnapshot.ts'
import { AiDock } from './AiDock.tsx'
import { BarEntries } from './BarEntries.tsx'
import { LiquidNavBackground } from './LiquidNavBackground.tsx'
import { useAiPassage } from './useAiPassage.ts'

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
