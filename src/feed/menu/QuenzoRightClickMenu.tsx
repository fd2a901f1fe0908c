import { observer } from 'mobx-react-lite'
import { Fragment, useEffect } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { mediaQuery } from '../../platform/mediaQuery.ts'
import { wideScreen } from '../../platform/useMediaQuery.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { classes } from '../../ui/controls/classes.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
} from '../../ui/controls/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/MenuItemLabel.tsx'
import { CardIcon } from '../noteText/CardIcon.tsx'
import { closeNoteMenu, noteMenu } from './noteMenu.ts'
import { useNoteCommands } from './useNoteCommands.tsx'

const menuId = 'quenz-item-context-menu'
/** People's own styles name the menu and its entries by it. */
const menuClass = 'quenzo-note-context-menu'

function NoteCommands({ note }: { note: LegacyNote }) {
  return useNoteCommands(note).map(({ name, icon, label, run, startsGroup, isDangerous }) => (
    <Fragment key={name}>
      {startsGroup && <DropdownMenuSeparator />}
      <DropdownMenuItem
        className={classes(
          `${menuClass}__item`,
          startsGroup && `${menuClass}__group-start`,
          isDangerous && `${menuClass}__danger`,
        )}
        variant={isDangerous ? 'destructive' : 'default'}
        onClick={run}
      >
        <MenuItemLabel icon={<CardIcon icon={icon} width={20} />} label={label} />
      </DropdownMenuItem>
    </Fragment>
  ))
}

/** What a command has opened keeps the focus. */
const isInDialog = () => Boolean(document.activeElement?.closest('[role="dialog"]'))

/** The menu of all cards, at the button or the point where somebody asked for it. */
export const QuenzoRightClickMenu = observer(function QuenzoRightClickMenu() {
  const { curSelectedNote } = RootStore.Get(QuenzoStore)
  const { isOpen, anchor } = noteMenu.get()
  useCloseWhenMoved(isOpen, menuId)
  if (!anchor || !curSelectedNote) return null
  const isButton = anchor instanceof HTMLElement
  const offset = isButton
    ? ({ align: 'end', sideOffset: 4 } as const)
    : ({ align: 'start', sideOffset: 2, alignOffset: 2 } as const)
  return (
    <DropdownMenu open={isOpen} onOpenChange={(open) => open || closeNoteMenu()}>
      <DropdownMenuContent
        id={menuId}
        className={`${menuClass} min-w-44`}
        aria-label="Static Actions"
        anchor={isButton ? anchor : { getBoundingClientRect: () => new DOMRect(anchor.x, anchor.y, 0, 0) }}
        finalFocus={() => !isInDialog() && (isButton ? anchor : true)}
        {...offset}
      >
        <NoteCommands note={curSelectedNote} />
      </DropdownMenuContent>
    </DropdownMenu>
  )
})

/** Milliseconds. */
const delay = 200

/** The menu belongs to a point on the page, and goes when that moves away. On phones it stays while people scroll. */
function useCloseWhenMoved(isOpen: boolean, menuId: string) {
  useEffect(() => {
    if (!isOpen) return
    let timer: ReturnType<typeof setTimeout> | undefined
    const moved = () => {
      timer ??= setTimeout(closeNoteMenu, delay)
    }
    const scrolled = ({ target }: Event) => {
      // In a low window the menu scrolls itself.
      const isOwn = target instanceof Element && target.closest(`#${menuId}`)
      if (!isOwn && mediaQuery(wideScreen).matches()) moved()
    }
    window.addEventListener('resize', moved)
    document.addEventListener('scroll', scrolled, { capture: true, passive: true })
    return () => {
      clearTimeout(timer)
      window.removeEventListener('resize', moved)
      document.removeEventListener('scroll', scrolled, { capture: true })
    }
  }, [isOpen, menuId])
}
