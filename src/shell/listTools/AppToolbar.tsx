import { useRef, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareDropdown, DropdownMenuItem } from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { NoteFilterPopover } from './NoteFilterPopover.tsx'

interface AppToolbarProps {
  /** Search, filter and view options, which have buttons of their own on wide screens. */
  includeMobileUtilities?: boolean
  includeViewOptions?: boolean
}

export function AppToolbar({ includeMobileUtilities = false, includeViewOptions = false }: AppToolbarProps) {
  const { t } = useTranslation()
  const button = useRef<HTMLButtonElement>(null)
  const [isFilterOpen, setFilterOpen] = useState(false)
  if (!includeMobileUtilities) return null
  const utilities = [
    { label: 'search', icon: 'lets-icons:search', run: () => event.emit('open-global-search') },
    { label: 'filter', icon: 'solar:filter-bold', run: () => setFilterOpen(true) },
    ...(includeViewOptions
      ? [{ label: 'view-options', icon: 'view', run: () => event.emit('open-view-options') }]
      : []),
  ]
  return (
    <>
      <BackAwareDropdown
        align="end"
        aria-label={t('more')}
        trigger={
          <Button
            ref={button}
            size="icon"
            variant="ghost"
            className="size-11 rounded-full"
            aria-label={t('more')}
          >
            <Icon icon="tabler:dots" width={22} />
          </Button>
        }
      >
        {utilities.map(({ label, icon, run }) => (
          <DropdownMenuItem key={label} onClick={run}>
            <MenuItemLabel icon={<Icon icon={icon} width={18} />} label={t(label)} />
          </DropdownMenuItem>
        ))}
      </BackAwareDropdown>
      <NoteFilterPopover anchor={button} isOpen={isFilterOpen} onOpenChange={setFilterOpen} />
    </>
  )
}
