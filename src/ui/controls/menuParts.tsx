// What dropdown and context menus share.
import { Menu } from '@base-ui/react/menu'
import { IconlyFlatIcon } from '../icons/IconlyFlatIcon.tsx'
import { OverlayDepth } from './back/OverlayDepth.tsx'
import { classes } from './classes.ts'
import type { Styled } from './styled.ts'
import { type RootProps, useBackAwareRoot } from './useBackAwareRoot.ts'

/**
 * The placement props go to the positioner; what remains goes to the popup.
 */
export interface MenuContentProps
  extends Styled<Menu.Popup.Props>,
    Pick<Menu.Positioner.Props, 'side' | 'align' | 'sideOffset' | 'alignOffset' | 'anchor'> {}

/** The menu itself, at its place. */
export function MenuSurface({
  side,
  align,
  sideOffset,
  alignOffset,
  anchor,
  className,
  ...rest
}: MenuContentProps) {
  // Because className is taken out of the rest, a caller's classes add to the menu's own instead
  // of replacing them. The padding keeps the menu 8 pixels away from the edges that it could
  // collide with.
  return (
    <Menu.Positioner
      className="overlay-floating"
      side={side}
      align={align}
      sideOffset={sideOffset}
      alignOffset={alignOffset}
      anchor={anchor}
      collisionPadding={8}
    >
      <Menu.Popup className={classes('overlay-floating app-menu-surface', className)} {...rest} />
    </Menu.Positioner>
  )
}

export function SubMenu(props: RootProps<Menu.SubmenuRoot.Props>) {
  // The kit's root gets what the hook returns, not the props as they came.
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
  // React leaves out a data attribute that is undefined but writes false as "false", so a style
  // that matches on mere presence would also apply to inset={false}. The chevron is mirrored in
  // right-to-left pages.
  return (
    <Menu.SubmenuTrigger className={classes('menu-item', className)} data-inset={inset} {...rest}>
      {children}
      <IconlyFlatIcon name="chevron-right" width={16} className="menu-item-end rtl:-scale-x-100" />
    </Menu.SubmenuTrigger>
  )
}

/** Lies beside its trigger, level with the first item, and within the menu that it belongs to. */
export function SubMenuContent(props: MenuContentProps) {
  // The offsets come before the spread, so a caller can replace them.
  return (
    <Menu.Portal>
      <MenuSurface sideOffset={6} alignOffset={-5} {...props} />
    </Menu.Portal>
  )
}

export interface MenuItemProps extends Styled<Menu.Item.Props> {
  /** Lines the text up with items that carry an indicator. */
  inset?: boolean
  variant?: 'default' | 'destructive'
}

export function MenuItem({ className, inset, variant = 'default', ...rest }: MenuItemProps) {
  // An item without a variant is still marked, as "default". Handlers such as onClick reach the
  // kit through the rest.
  return (
    <Menu.Item
      className={classes('menu-item', className)}
      data-variant={variant}
      data-inset={inset}
      {...rest}
    />
  )
}
