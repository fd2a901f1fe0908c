// What modals and drawers have in common.
import { Dialog } from '@base-ui/react/dialog'
import type { Drawer } from '@base-ui/react/drawer'
import { type ComponentProps, type ComponentType, type ReactNode, useEffect, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../icons/IconlyFlatIcon.tsx'
import { Button } from '../buttons/Button.tsx'
import { classes, type Styled } from '../classes.ts'

type ChangeHandler = (
  isOpen: boolean,
  details: Dialog.Root.ChangeEventDetails | Drawer.Root.ChangeEventDetails,
) => void

export interface PanelProps
  extends ComponentProps<'div'>,
    Pick<Dialog.Popup.Props, 'initialFocus' | 'finalFocus'> {
  isOpen: boolean
  onOpenChange?: ChangeHandler
  /** Called after `onOpenChange` when the panel closes. */
  onClose?: () => void
  backdrop?: 'opaque' | 'blur' | 'transparent'
  /** Whether a click outside closes it. */
  isDismissable?: boolean
  hideCloseButton?: boolean
  classNames?: { wrapper?: string; backdrop?: string; base?: string; closeButton?: string }
}

type SwipeDirection = Drawer.Root.Props['swipeDirection']

interface PanelFrameProps extends PanelProps {
  kind: 'modal' | 'drawer'
  /** The kit's components for this kind. */
  parts: {
    Root: ComponentType<{
      open: boolean
      onOpenChange: ChangeHandler
      disablePointerDismissal: boolean
      swipeDirection?: SwipeDirection
      children: ReactNode
    }>
    Portal: ComponentType<{ children: ReactNode }>
    Backdrop: ComponentType<{ className: string; forceRender: boolean }>
    Viewport: ComponentType<{ className: string; children: ReactNode }>
    Popup: ComponentType<ComponentProps<'div'>>
  }
  placement: string
  size: string
  /** The swipe that closes a drawer. */
  swipeDirection?: SwipeDirection
}

export function PanelFrame({
  kind,
  parts: { Root, Portal, Backdrop, Viewport, Popup },
  isOpen,
  onOpenChange,
  onClose,
  placement,
  size,
  swipeDirection,
  backdrop = 'opaque',
  isDismissable = true,
  hideCloseButton = false,
  className,
  classNames = {},
  children,
  ...rest
}: PanelFrameProps) {
  const [isEscaped, setEscaped] = useState(false)
  useEffect(() => {
    if (isOpen) setEscaped(false)
  }, [isOpen])
  const fading = { 'data-escaped': (isEscaped && !isOpen) || undefined }
  return (
    <Root
      open={isOpen}
      onOpenChange={(next, details) => {
        setEscaped(details.reason === 'escape-key')
        onOpenChange?.(next, details)
        if (!next && !details.isCanceled) onClose?.()
      }}
      disablePointerDismissal={!isDismissable}
      swipeDirection={swipeDirection}
    >
      <Portal>
        <Backdrop
          className={classes('panel-backdrop', classNames.backdrop)}
          data-backdrop={backdrop}
          forceRender
          {...fading}
        />
        <Viewport
          className={classes(`${kind}-wrapper`, classNames.wrapper)}
          data-placement={placement}
          {...fading}
        >
          <Popup
            className={classes('panel', kind, classNames.base, className)}
            data-placement={placement}
            data-size={size}
            {...rest}
          >
            {children}
            {!hideCloseButton && <PanelCloseButton className={classNames.closeButton} />}
          </Popup>
        </Viewport>
      </Portal>
    </Root>
  )
}

/** A heading of the content that labels the modal or drawer. */
export const PanelTitle = (props: Dialog.Title.Props) => <Dialog.Title {...props} />

/** The same at the head of the panel. */
export function PanelHeader({ className, ...rest }: Styled<Dialog.Title.Props>) {
  return <Dialog.Title className={classes('panel-header', className)} {...rest} />
}

/** Scrolls when the content is higher than the screen. */
export function PanelBody({ className, ...rest }: ComponentProps<'div'>) {
  return <div className={classes('panel-body', className)} {...rest} />
}

export function PanelFooter({ className, ...rest }: ComponentProps<'div'>) {
  return <div className={classes('panel-footer', className)} {...rest} />
}

function PanelCloseButton({ className }: { className?: string }) {
  const { t } = useTranslation()
  return (
    <Dialog.Close
      render={<Button size="icon" variant="ghost" />}
      className={classes('panel-close', className)}
      aria-label={t('close')}
    >
      <IconlyFlatIcon name="close" width={18} />
    </Dialog.Close>
  )
}
