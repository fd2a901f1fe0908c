// Shared by dropdown and context menus.
import { Menu } from '@base-ui/react/menu'
import { type FocusEvent, type KeyboardEvent, type ReactNode, use, useRef } from 'react'
import { IconlyFlatIcon } from '../../icons/IconlyFlatIcon.tsx'
import { overlayBackManager } from '../back/OverlayBackManager.ts'
import { type RootProps, useBackAwareRoot } from '../back/useBackAwareOpenState.ts'
import { OverlayDepth } from '../back/useOverlayBack.tsx'
import { classes, type Styled } from '../classes.ts'
import { type FinalFocus, MenuState, useFocusReturn } from './useFocusReturn.ts'

interface MenuLayerProps {
  /** The props of the kit's root. */
  root: { open: boolean; onOpenChange: (isOpen: boolean) => void }
  children: ReactNode
}

/** Around the kit's root of a menu. */
export function MenuLayer({ root, children }: MenuLayerProps) {
  const trigger = useRef<HTMLButtonElement>(null)
  return (
    <OverlayDepth>
      <MenuState value={{ isOpen: root.open, close: () => root.onOpenChange(false), trigger }}>
        {children}
      </MenuState>
    </OverlayDepth>
  )
}

interface SurfaceProps
  extends Styled<Menu.Popup.Props>,
    Pick<
      Menu.Positioner.Props,
      | 'side'
      | 'align'
      | 'sideOffset'
      | 'alignOffset'
      | 'anchor'
      | 'disableAnchorTracking'
      | 'collisionAvoidance'
    > {}

export interface MenuContentProps extends Omit<SurfaceProps, 'finalFocus'> {
  finalFocus?: FinalFocus
}

export function MenuSurface({ finalFocus, ...rest }: MenuContentProps) {
  const menu = use(MenuState)
  useFocusReturn(finalFocus)
  /** Without a trigger, the kit has no place to go on from, and the focus would end outside of the open menu. */
  const closeByTab = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || menu?.trigger.current) return
    event.preventDefault()
    menu?.close()
  }
  return <Surface finalFocus={false} onKeyDown={closeByTab} {...rest} />
}

function Surface({
  side,
  align,
  sideOffset,
  alignOffset,
  anchor,
  disableAnchorTracking,
  collisionAvoidance,
  className,
  ...rest
}: SurfaceProps) {
  return (
    <Menu.Positioner
      className="overlay-floating"
      side={side}
      align={align}
      sideOffset={sideOffset}
      alignOffset={alignOffset}
      anchor={anchor}
      disableAnchorTracking={disableAnchorTracking}
      collisionAvoidance={collisionAvoidance}
      collisionPadding={8}
    >
      <Menu.Popup
        className={classes('overlay-floating app-menu-surface', className)}
        onFocus={focusFirstItem}
        {...rest}
      />
    </Menu.Positioner>
  )
}

/** A menu that opens by keyboard starts at its first item. The kit only does that for menus with a trigger of their own. */
function focusFirstItem({ target, currentTarget }: FocusEvent<HTMLElement>) {
  if (target !== currentTarget || !overlayBackManager.isKeyPressed) return
  target.querySelector<HTMLElement>('[role^="menuitem"]:not([data-disabled])')?.focus({ preventScroll: true })
}

export function SubMenu(props: RootProps<Menu.SubmenuRoot.Props>) {
  const root = useBackAwareRoot(props)
  return (
    <OverlayDepth>
      <Menu.SubmenuRoot {...root} />
    </OverlayDepth>
  )
}

export interface SubMenuTriggerProps extends Styled<Menu.SubmenuTrigger.Props> {
  inset?: boolean
}

export function SubMenuTrigger({ className, inset, children, ...rest }: SubMenuTriggerProps) {
  return (
    <Menu.SubmenuTrigger className={classes('menu-item', className)} data-inset={inset} {...rest}>
      {children}
      <IconlyFlatIcon name="chevron-right" width={16} className="menu-item-end" />
    </Menu.SubmenuTrigger>
  )
}

/** Opens beside its trigger, with the first item level with it. */
export function SubMenuContent(props: SurfaceProps) {
  return (
    <Menu.Portal>
      <Surface sideOffset={6} alignOffset={-5} {...props} />
    </Menu.Portal>
  )
}

export interface MenuItemProps extends Styled<Menu.Item.Props> {
  /** Aligns the text with items that have an indicator. */
  inset?: boolean
  variant?: 'default' | 'destructive'
}

export function MenuItem({ className, inset, variant = 'default', ...rest }: MenuItemProps) {
  return (
    <Menu.Item
      className={classes('menu-item', className)}
      data-variant={variant}
      data-inset={inset}
      {...rest}
    />
  )
}
