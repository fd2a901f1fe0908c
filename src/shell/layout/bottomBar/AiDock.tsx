import type { RouterItem } from '../../../stores/frame/navigationItems.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import { motionTransition } from '../../../ui/overlays/motion/motionTransition.ts'
import { transitionStyle } from '../../../ui/overlays/motion/transitionStyle.ts'
import { BarIcon } from './BarIcon.tsx'
import { NavLink } from './NavLink.tsx'

const orbMovement = transitionStyle(motionTransition('gesture', { duration: 0.62, bounce: 0.46 }))
const pillMovement = transitionStyle(motionTransition('gesture', { duration: 0.62, bounce: 0.44 }))

interface AiDockProps {
  /** Where the round button leads back to: none when the assistant is the bar's only entry. */
  wayBack: RouterItem | undefined
  onItemClick?: () => void
}

/** What the bar is on the assistant's page. That page finds the pill and puts the field for messages into it. */
export function AiDock({ wayBack, onItemClick }: AiDockProps) {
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
