import { Drawer as Base } from '@base-ui/react/drawer'
import { classes } from './classes.ts'
import { PanelCloseButton } from './Panel.tsx'
import type { Styled } from './styled.ts'

export interface DrawerProps extends Styled<Base.Popup.Props> {
  isOpen: boolean
  onOpenChange?: (isOpen: boolean, details: Base.Root.ChangeEventDetails) => void
  /** Follows `onOpenChange` when the drawer closes. */
  onClose?: () => void
  /** The edge that the drawer comes from, and to which a swipe sends it back. */
  placement?: 'left' | 'right' | 'top' | 'bottom'
  /** How far it reaches into the screen at most. */
  size?: 'sm' | 'md' | 'lg' | 'full'
  backdrop?: 'opaque' | 'blur' | 'transparent'
  /** Whether a press beside the drawer closes it. */
  isDismissable?: boolean
  hideCloseButton?: boolean
  classNames?: { wrapper?: string; backdrop?: string; base?: string; closeButton?: string }
}

const swipeDirections = { left: 'left', right: 'right', top: 'up', bottom: 'down' } as const

export function Drawer({
  isOpen,
  onOpenChange,
  onClose,
  placement = 'right',
  size = 'md',
  backdrop = 'opaque',
  isDismissable = true,
  hideCloseButton = false,
  className,
  classNames = {},
  children,
  ...rest
}: DrawerProps) {
  return (
    <Base.Root
      open={isOpen}
      onOpenChange={(next, details) => {
        onOpenChange?.(next, details)
        if (!next && !details.isCanceled) onClose?.()
      }}
      swipeDirection={swipeDirections[placement]}
      disablePointerDismissal={!isDismissable}
    >
      <Base.Portal>
        <Base.Backdrop
          className={classes('panel-backdrop', classNames.backdrop)}
          data-backdrop={backdrop}
          forceRender
        />
        <Base.Viewport className={classes('drawer-wrapper', classNames.wrapper)} data-placement={placement}>
          <Base.Popup
            className={classes('panel drawer', classNames.base, className)}
            data-placement={placement}
            data-size={size}
            {...rest}
          >
            {children}
            {!hideCloseButton && <PanelCloseButton className={classNames.closeButton} />}
          </Base.Popup>
        </Base.Viewport>
      </Base.Portal>
    </Base.Root>
  )
}
