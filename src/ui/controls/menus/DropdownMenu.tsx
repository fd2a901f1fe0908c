/*
 * Builds the dropdown menu from the kit's parts and the shared menu parts. The root publishes its
 * open state and a trigger ref through MenuLayer; the trigger fills that ref, and the surface
 * reads it to handle Tab and to return the focus on closing. The content is portalled into the
 * topmost dialog or full-screen editor, so that it isn't covered there. BackAwareDropdown puts
 * root, trigger and content together for the common case.
 */
import { Menu } from '@base-ui/react/menu'
import { type ComponentProps, type ReactElement, use } from 'react'
import { IconlyFlatIcon } from '../../icons/IconlyFlatIcon.tsx'
import { type OpenStateProps, type RootProps, useBackAwareRoot } from '../back/useBackAwareOpenState.ts'
import { classes, type Styled } from '../classes.ts'
import { portalContainerRef, stopFocusLoss, usePortalContainer } from '../floating/portalContainer.ts'
import {
  type MenuContentProps,
  MenuItem,
  type MenuItemProps,
  MenuLayer,
  MenuSurface,
  SubMenu,
  SubMenuContent,
  SubMenuTrigger,
  type SubMenuTriggerProps,
} from './menuParts.tsx'
import { MenuState } from './useFocusReturn.ts'

export function DropdownMenu(props: RootProps<Menu.Root.Props>) {
  // The layer and the kit's root must get the same object: the focus returns when the layer's open
  // state turns false.
  const root = useBackAwareRoot(props)
  return (
    <MenuLayer root={root}>
      <Menu.Root {...root} />
    </MenuLayer>
  )
}

export function DropdownMenuTrigger(props: Menu.Trigger.Props) {
  // Fills the ref that MenuLayer created. A ref among the props would replace it, and the menu
  // would then be treated as one without a trigger. Outside of a MenuLayer there is no ref to
  // fill.
  return <Menu.Trigger ref={use(MenuState)?.trigger} data-slot="dropdown-menu-trigger" {...props} />
}

export function DropdownMenuPortal(props: Menu.Portal.Props) {
  // A caller's own ref replaces stopFocusLoss, and a dialog around the menu would then see the
  // focus leave.
  return <Menu.Portal ref={stopFocusLoss} data-slot="dropdown-menu-portal" {...props} />
}

interface DropdownMenuContentProps extends MenuContentProps {
  /** Overrides the default, which is the topmost dialog. */
  portalContainer?: HTMLElement | null
}

export function DropdownMenuContent({ portalContainer, ...rest }: DropdownMenuContentProps) {
  // Null and undefined both lead to the search for a container. The ref object looks again when
  // the container it was given has left the page.
  return (
    <DropdownMenuPortal container={portalContainerRef(usePortalContainer(portalContainer))}>
      <MenuSurface data-slot="dropdown-menu-content" sideOffset={4} {...rest} />
    </DropdownMenuPortal>
  )
}

export function DropdownMenuGroup(props: Menu.Group.Props) {
  return <Menu.Group data-slot="dropdown-menu-group" {...props} />
}

/**
 * The kit ties the label to its group, so it belongs inside a DropdownMenuGroup.
 */
interface DropdownMenuLabelProps extends Styled<Menu.GroupLabel.Props> {
  inset?: boolean
}

/** Labels the group around it. */
export function DropdownMenuLabel({ className, inset, ...rest }: DropdownMenuLabelProps) {
  return (
    <Menu.GroupLabel
      data-slot="dropdown-menu-label"
      className={classes('menu-label', className)}
      data-inset={inset}
      {...rest}
    />
  )
}

export function DropdownMenuItem(props: MenuItemProps) {
  return <MenuItem data-slot="dropdown-menu-item" {...props} />
}

/**
 * The indicator follows the children and is rendered by the kit while the item is checked.
 */
export function DropdownMenuCheckboxItem({ className, children, ...rest }: Styled<Menu.CheckboxItem.Props>) {
  return (
    <Menu.CheckboxItem
      data-slot="dropdown-menu-checkbox-item"
      className={classes('menu-item', className)}
      {...rest}
    >
      {children}
      <Menu.CheckboxItemIndicator className="menu-item-end">
        <IconlyFlatIcon name="check" width={16} />
      </Menu.CheckboxItemIndicator>
    </Menu.CheckboxItem>
  )
}

export function DropdownMenuRadioGroup(props: Menu.RadioGroup.Props) {
  return <Menu.RadioGroup data-slot="dropdown-menu-radio-group" {...props} />
}

interface DropdownMenuRadioItemProps extends Styled<Menu.RadioItem.Props> {
  /** A check mark after the text, or a dot before it. */
  indicator?: 'trailing-check' | 'dot'
}

export function DropdownMenuRadioItem({
  className,
  children,
  indicator = 'trailing-check',
  ...rest
}: DropdownMenuRadioItemProps) {
  // Tells which mark is used, not whether the item is selected; the kit's indicator decides that.
  const isChecked = indicator === 'trailing-check'
  // The dot sits before the text, so that item is inset. For a check mark the value is undefined
  // rather than false, which leaves the attribute out. The dot has no child, as its class alone
  // draws it.
  return (
    <Menu.RadioItem
      data-slot="dropdown-menu-radio-item"
      className={classes('menu-item', className)}
      data-inset={!isChecked || undefined}
      {...rest}
    >
      {children}
      <Menu.RadioItemIndicator className={isChecked ? 'menu-item-end' : 'menu-item-dot'}>
        {isChecked && <IconlyFlatIcon name="check" width={16} />}
      </Menu.RadioItemIndicator>
    </Menu.RadioItem>
  )
}

export function DropdownMenuSeparator({ className, ...rest }: Styled<Menu.Separator.Props>) {
  return (
    <Menu.Separator
      data-slot="dropdown-menu-separator"
      className={classes('menu-separator', className)}
      {...rest}
    />
  )
}

/**
 * The same component under another name: it brings its own OverlayDepth but no MenuState, as the
 * kit leads the focus between submenus.
 */
export const DropdownMenuSub = SubMenu

export function DropdownMenuSubTrigger(props: SubMenuTriggerProps) {
  return <SubMenuTrigger data-slot="dropdown-menu-sub-trigger" {...props} />
}

export function DropdownMenuSubContent(props: MenuContentProps) {
  return <SubMenuContent data-slot="dropdown-menu-sub-content" {...props} />
}

interface BackAwareDropdownProps extends OpenStateProps, ComponentProps<typeof DropdownMenuContent> {
  /** The control that opens the menu. */
  trigger: ReactElement
}

/** A trigger and its menu in one. The items are the children. */
export function BackAwareDropdown({
  isOpen,
  defaultOpen,
  onOpenChange,
  trigger,
  ...content
}: BackAwareDropdownProps) {
  // The kit merges its handlers, ref and attributes into the trigger element, so that must be a
  // component or tag that accepts them. The children travel within the rest to the content.
  return (
    <DropdownMenu open={isOpen} defaultOpen={defaultOpen} onOpenChange={onOpenChange}>
      <DropdownMenuTrigger render={trigger} />
      <DropdownMenuContent {...content} />
    </DropdownMenu>
  )
}
