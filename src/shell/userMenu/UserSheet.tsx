import { observer } from 'mobx-react-lite'
import { OwnAvatar } from '../../people/OwnAvatar.tsx'
import { userName } from '../../people/userName.ts'
import { classes } from '../../ui/controls/classes.ts'
import { BackAwareDrawer } from '../../ui/controls/panels/Drawer.tsx'
import { PanelBody, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import type { UserMenuPanelProps } from './UserDropdown.tsx'
import { useUserMenuEntries } from './useUserMenuEntries.ts'

/** The user menu of phones. */
export const UserSheet = observer(function UserSheet({
  button,
  isOpen,
  onOpenChange,
  onItemClick,
}: UserMenuPanelProps) {
  const { places, logout } = useUserMenuEntries(() => {
    onOpenChange(false)
    onItemClick?.()
  })
  return (
    <BackAwareDrawer
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      placement="bottom"
      size="lg"
      finalFocus={button}
    >
      <PanelHeader className="flex items-center gap-3 pt-7">
        <OwnAvatar size={44} />
        <bdi className="min-w-0 truncate">{userName()}</bdi>
      </PanelHeader>
      <PanelBody className="flex flex-col px-3 pb-4">
        {[...places, logout].map(({ id, label, description, icon, run }) => (
          <button
            key={id}
            type="button"
            className={classes(
              'flex min-h-12 items-center gap-3 rounded-lg px-3 text-start active:bg-hover',
              id === logout.id && 'text-danger',
            )}
            onClick={run}
            data-onboarding-target={id === 'my-homepage' ? 'homepage-link' : undefined}
          >
            <Icon icon={icon} width={20} className={id === logout.id ? undefined : 'text-muted'} />
            {label}
            {description && <bdi className="truncate text-muted text-sm">{description}</bdi>}
          </button>
        ))}
      </PanelBody>
    </BackAwareDrawer>
  )
})
