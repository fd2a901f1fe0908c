import type { RouterItem } from '../../../stores/frame/navigationItems.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { motionTransition } from '../../../ui/overlays/motion/motionTransition.ts'
import { transitionStyle } from '../../../ui/overlays/motion/transitionStyle.ts'
import { BarIcon } from './BarIcon.tsx'
import { NavLink } from './NavLink.tsx'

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

export function BarEntries({ items, active, isReturning, onItemClick }: BarEntriesProps) {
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
