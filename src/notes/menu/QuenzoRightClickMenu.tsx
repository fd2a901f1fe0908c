import { observer } from 'mobx-react-lite'
import { Fragment, useEffect } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { mediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../../ui/controls/menus/MenuItemLabel.tsx'
import { CardIcon } from '../card/CardIcon.tsx'
import { commandsFor, type NoteCommand } from '../commands/noteCommands.tsx'
import { offlineCommands } from '../commands/offlineCommands.ts'
import { openRelatedNotes } from '../dialogs/openRelatedNotes.tsx'
import { ShowEditQuenzoModel } from '../dialogs/ShowEditQuenzoModel.tsx'
import { closeNoteMenu, noteMenu } from './noteMenu.ts'
import { passFocusOn } from './passFocusOn.ts'
import { runOnSelected } from './runOnSelected.ts'

const menuId = 'quenz-item-context-menu'
/** Custom styles of users rely on it. */
const menuClass = 'quenzo-note-context-menu'

/** Not one of `noteCommands`, since the editor that it opens has a menu of them. */
const edit: NoteCommand & { name: string } = {
  name: 'edit',
  icon: 'tabler:edit',
  label: (_note, t) => t('edit'),
  menus: ['card'],
  group: 'open',
  run: () => ShowEditQuenzoModel('5xl'),
}

/** Shown with the command before it. Its dialog holds cards, which have this menu themselves. */
const related: NoteCommand & { name: string } = {
  name: 'relatedNotes',
  icon: 'mdi:note-search-outline',
  label: (_note, t) => t('related-notes'),
  menus: ['card'],
  group: 'ai',
  run: ([note]) => note && openRelatedNotes(note),
}

function commandsOf(note: LegacyNote): (NoteCommand & { name: string })[] {
  if (note.isOffline) return Object.entries(offlineCommands).map(([name, command]) => ({ name, ...command }))
  return [edit, ...commandsFor('card', note)].flatMap((command) =>
    command.name === 'aiTag' ? [command, related] : [command],
  )
}

const NoteCommands = observer(function NoteCommands({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const commands = commandsOf(note)
  return commands.map((command, index) => {
    const { name, icon, label, group } = command
    const startsGroup = index > 0 && group !== commands[index - 1]?.group
    const isDangerous = group === 'delete'
    return (
      <Fragment key={name}>
        {startsGroup && <DropdownMenuSeparator />}
        <DropdownMenuItem
          className={classes(
            `${menuClass}__item`,
            startsGroup && `${menuClass}__group-start`,
            isDangerous && `${menuClass}__danger`,
          )}
          variant={isDangerous ? 'destructive' : 'default'}
          onClick={() => {
            const { anchor } = noteMenu.get()
            if (anchor instanceof Element) passFocusOn(anchor)
            runOnSelected(command)
          }}
        >
          <MenuItemLabel icon={<CardIcon icon={icon} width={20} />} label={label(note, t)} />
        </DropdownMenuItem>
      </Fragment>
    )
  })
})

/** The one menu for all cards, opened at the clicked button or point. */
export const QuenzoRightClickMenu = observer(function QuenzoRightClickMenu() {
  const { t } = useTranslation()
  const { curSelectedNote, offlineNotes } = RootStore.Get(QuenzoStore)
  const { isOpen, anchor, card } = noteMenu.get()
  const isUploaded =
    curSelectedNote?.isOffline === true && !offlineNotes.some(({ id }) => String(id) === curSelectedNote.id)
  // Its commands would do nothing.
  useEffect(() => {
    if (isUploaded) closeNoteMenu()
  }, [isUploaded])
  useCloseOnScroll(isOpen, card)
  useCloseOnPressBeside(isOpen)
  if (!anchor || !curSelectedNote) return null
  const isButton = anchor instanceof HTMLElement
  // Beside its button, never over it: a second press would hit an entry.
  const place = isButton
    ? ({
        side: 'inline-start',
        align: 'start',
        sideOffset: 4,
        collisionAvoidance: { side: 'flip', align: 'shift', fallbackAxisSide: 'none' },
      } as const)
    : ({
        align: 'start',
        sideOffset: 2,
        alignOffset: 2,
        collisionAvoidance: { side: 'shift', align: 'shift', fallbackAxisSide: 'none' },
      } as const)
  return (
    <DropdownMenu
      open={isOpen}
      // Without the kit's cover over the page, the list can scroll.
      modal={false}
      onOpenChange={(open, details) => {
        if (details?.reason === 'outside-press') details.cancel()
        else if (!open) closeNoteMenu()
      }}
    >
      <DropdownMenuContent
        id={menuId}
        className={`${menuClass} min-w-44`}
        aria-label={t('static-actions')}
        anchor={isButton ? anchor : { getBoundingClientRect: () => new DOMRect(anchor.x, anchor.y, 0, 0) }}
        disableAnchorTracking
        finalFocus={() => (isButton ? anchor : null)}
        {...place}
      >
        <NoteCommands note={curSelectedNote} />
      </DropdownMenuContent>
    </DropdownMenu>
  )
})

const isInMenu = ({ target }: Event) => target instanceof Element && target.closest(`#${menuId}`) !== null

/** A press beside the menu only closes it, instead of opening the article that lies there. A scrolling finger doesn't. */
function useCloseOnPressBeside(isOpen: boolean) {
  useEffect(() => {
    if (!isOpen) return
    const controller = new AbortController()
    const options = { capture: true, signal: controller.signal }
    // The menu would close as soon as the press moves the focus away, and the click would find none.
    document.addEventListener('mousedown', (event) => isInMenu(event) || event.preventDefault(), options)
    const close = (event: MouseEvent) => {
      if (isInMenu(event)) return
      event.preventDefault()
      event.stopPropagation()
      // The second press of a double click, of which the first has opened the menu.
      if (event.detail < 2) closeNoteMenu()
    }
    document.addEventListener('click', close, options)
    // A right click on another card opens the menu there.
    document.addEventListener('contextmenu', (event) => isInMenu(event) || closeNoteMenu(), options)
    return () => controller.abort()
  }, [isOpen])
}

/** Milliseconds. */
const closeDelay = 200

/** Closes the menu when its card moves away: on resize and, except on phones, on scroll. */
function useCloseOnScroll(isOpen: boolean, card: Element | undefined) {
  useEffect(() => {
    if (!isOpen || !card) return
    const top = () => card.getBoundingClientRect().top
    const openedAt = top()
    let timer: ReturnType<typeof setTimeout> | undefined
    const close = () => {
      timer ??= setTimeout(closeNoteMenu, closeDelay)
    }
    const onScroll = (event: Event) => {
      // In a low window, the menu itself scrolls. The list also scrolls to keep its cards in place while others load.
      if (!isInMenu(event) && mediaQuery(wideScreen).matches() && Math.abs(top() - openedAt) > 1) close()
    }
    window.addEventListener('resize', close)
    document.addEventListener('scroll', onScroll, { capture: true, passive: true })
    return () => {
      clearTimeout(timer)
      window.removeEventListener('resize', close)
      document.removeEventListener('scroll', onScroll, { capture: true })
    }
  }, [isOpen, card])
}
