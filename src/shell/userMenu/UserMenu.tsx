import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { OwnAvatar } from '../../people/OwnAvatar.tsx'
import { userName } from '../../people/userName.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { useWindowSwitch } from '../layout/useWindowSwitch.ts'

const UserDropdown = onDemand(async () => (await import('./UserDropdown.tsx')).UserDropdown)
const UserSheet = onDemand(async () => (await import('./UserSheet.tsx')).UserSheet)

interface UserMenuProps {
  /** Called after an entry has navigated away. */
  onItemClick?: () => void
  /** Shows only the picture. */
  collapsed?: boolean
  /** Shows the picture's settings icon without hover. */
  showOverlay?: boolean
}

export const UserMenu = observer(function UserMenu({ onItemClick, collapsed, showOverlay }: UserMenuProps) {
  const { t } = useTranslation()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const Panel = useMediaQuery(wideScreen) ? UserDropdown : UserSheet
  useWindowSwitch('quenzo:onboarding-menu', setOpen)

  return (
    <>
      <button
        ref={button}
        type="button"
        className="sidebar-user group flex min-h-10 min-w-0 items-center gap-2.5 rounded-lg p-1 text-start font-medium text-sm transition-colors hover:bg-hover aria-expanded:bg-hover"
        aria-label={`${t('basic-information')}: ${userName()}`}
        aria-haspopup={Panel === UserDropdown ? 'menu' : 'dialog'}
        aria-expanded={isOpen}
        data-onboarding-target="personal-homepage"
        onClick={() => setOpen(true)}
      >
        <span className="relative shrink-0">
          <OwnAvatar size={collapsed ? 40 : 32} />
          <span
            className={classes(
              'absolute inset-0 grid place-items-center rounded-full bg-picture-shade text-on-picture transition-opacity group-hover:opacity-100 pointer-coarse:hidden max-md:hidden',
              !showOverlay && 'opacity-0',
            )}
          >
            <IconlyFlatIcon name="settings" width={16} />
          </span>
        </span>
        {!collapsed && <bdi className="max-w-35 truncate pe-2">{userName()}</bdi>}
      </button>
      <Panel button={button} isOpen={isOpen} onOpenChange={setOpen} onItemClick={onItemClick} />
    </>
  )
})
