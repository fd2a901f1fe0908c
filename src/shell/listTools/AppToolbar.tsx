import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { listFilter } from '../../notes/view/listFilter.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { classes } from '../../ui/controls/classes.ts'
import { BackAwareDropdown, DropdownMenuItem } from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { NoteFilterPopover } from './NoteFilterPopover.tsx'

interface AppToolbarProps {
  /** Search, filter and view options, which have buttons of their own on wide screens. */
  includeMobileUtilities?: boolean
  includeViewOptions?: boolean
}

export const AppToolbar = observer(function AppToolbar({
  includeMobileUtilities = false,
  includeViewOptions = false,
}: AppToolbarProps) {
  const { t } = useTranslation()
  const button = useRef<HTMLButtonElement>(null)
  const [isFilterOpen, setFilterOpen] = useState(false)
  if (!includeMobileUtilities) return null
  const isFiltered = listFilter.get() !== null
  const utilities: { label: string; icon: string; isOn?: boolean; run: () => void }[] = [
    { label: 'search', icon: 'lets-icons:search', run: () => event.emit('open-global-search') },
    {
      label: isFiltered ? 'filter-active' : 'filter',
      icon: 'solar:filter-bold',
      isOn: isFiltered,
      run: () => setFilterOpen(true),
    },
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
            className={classes('size-10 rounded-full', isFiltered && 'text-primary-text')}
            aria-label={t('more')}
          >
            <Icon icon="tabler:dots" width={22} />
          </Button>
        }
      >
        {utilities.map(({ label, icon, isOn, run }) => (
          <DropdownMenuItem key={label} onClick={run}>
            <MenuItemLabel
              icon={<Icon icon={icon} width={18} className={classes(isOn && 'text-primary-text')} />}
              label={t(label)}
            />
          </DropdownMenuItem>
        ))}
      </BackAwareDropdown>
      <NoteFilterPopover anchor={button} isOpen={isFilterOpen} onOpenChange={setFilterOpen} />
    </>
  )
})
