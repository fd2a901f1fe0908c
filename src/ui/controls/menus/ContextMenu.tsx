/*
 * Builds the context menu from the kit's root, trigger and portal and from the surface, items and
 * submenus that it shares with the dropdown menu. Most wrappers just add a data-slot, placed
 * before the spread so that a caller can override it.
 */
import { ContextMenu as Base } from '@base-ui/react/context-menu'
import { type RootProps, useBackAwareRoot } from '../back/useBackAwareOpenState.ts'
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

/** Opens at the pointer on a right click or long press on its trigger. */
export function ContextMenu(props: RootProps<Base.Root.Props>) {
  // One state serves both the layer and the kit's root, so closing through the layer closes the
  // kit's menu too.
  const root = useBackAwareRoot(props)
  return (
    <MenuLayer root={root}>
      <Base.Root {...root} />
    </MenuLayer>
  )
}

/**
 * Doesn't register in MenuState, so Tab closes the menu, and the focus returns to what had it
 * before unless finalFocus says otherwise.
 */
export function ContextMenuTrigger(props: Base.Trigger.Props) {
  return <Base.Trigger data-slot="context-menu-trigger" {...props} />
}

export function ContextMenuContent(props: MenuContentProps) {
  // Goes into the body even when a dialog is open, unlike the dropdown's content.
  return (
    <Base.Portal data-slot="context-menu-portal" container={document.body}>
      <MenuSurface data-slot="context-menu-content" {...props} />
    </Base.Portal>
  )
}

export function ContextMenuGroup(props: Base.Group.Props) {
  return <Base.Group data-slot="context-menu-group" {...props} />
}

export function ContextMenuItem(props: MenuItemProps) {
  return <MenuItem data-slot="context-menu-item" {...props} />
}

export const ContextMenuSub = SubMenu

export function ContextMenuSubTrigger(props: SubMenuTriggerProps) {
  return <SubMenuTrigger data-slot="context-menu-sub-trigger" {...props} />
}

export function ContextMenuSubContent(props: MenuContentProps) {
  return <SubMenuContent data-slot="context-menu-sub-content" {...props} />
}
