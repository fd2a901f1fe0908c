import { Dialog } from '@base-ui/react/dialog'
import { classes } from './classes.ts'
import { PanelCloseButton } from './Panel.tsx'
import type { Styled } from './styled.ts'

export interface ModalProps extends Styled<Dialog.Popup.Props> {
  isOpen: boolean
  onOpenChange?: (isOpen: boolean, details: Dialog.Root.ChangeEventDetails) => void
  /** Follows `onOpenChange` when the modal closes. */
  onClose?: () => void
  size?: 'xs' | 'sm' | 'md' | 'lg' | 'xl' | '2xl' | '3xl' | '4xl' | '5xl' | 'full'
  /** "auto" lies at the bottom of a phone and in the middle elsewhere; so do the ends of "top-center". */
  placement?: 'auto' | 'center' | 'top' | 'top-center' | 'bottom' | 'bottom-center'
  backdrop?: 'opaque' | 'blur' | 'transparent'
  /** Whether a press beside the modal closes it. */
  isDismissable?: boolean
  hideCloseButton?: boolean
  classNames?: { wrapper?: string; backdrop?: string; base?: string; closeButton?: string }
}

export function Modal({
  isOpen,
  onOpenChange,
  onClose,
  size = 'md',
  placement = 'auto',
  backdrop = 'opaque',
  isDismissable = true,
  hideCloseButton = false,
  className,
  classNames = {},
  children,
  ...rest
}: ModalProps) {
  return (
    <Dialog.Root
      open={isOpen}
      onOpenChange={(next, details) => {
        onOpenChange?.(next, details)
        if (!next && !details.isCanceled) onClose?.()
      }}
      disablePointerDismissal={!isDismissable}
    >
      <Dialog.Portal>
        <Dialog.Backdrop
          className={classes('panel-backdrop', classNames.backdrop)}
          data-backdrop={backdrop}
          forceRender
        />
        <Dialog.Viewport className={classes('modal-wrapper', classNames.wrapper)} data-placement={placement}>
          <Dialog.Popup
            className={classes('panel modal', classNames.base, className)}
            data-size={size}
            {...rest}
          >
            {children}
            {!hideCloseButton && <PanelCloseButton className={classNames.closeButton} />}
          </Dialog.Popup>
        </Dialog.Viewport>
      </Dialog.Portal>
    </Dialog.Root>
  )
}
