import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { isIOS } from '../../../platform/isIOS.ts'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import type { DialogOptions, DialogSize } from '../../../stores/DialogStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { classes } from '../../controls/classes.ts'
import { BackAwareModal } from '../../controls/navigation-overlays/BackAwareModal.tsx'
import { PanelBody, PanelHeader } from '../../controls/Panel.tsx'
import { Icon } from '../../icons/Icon.tsx'
import { keepFieldInSight } from '../keepFieldInSight.ts'
import { motionTransition } from '../motion/motionTransition.ts'
import { transitionStyle } from '../motion/transitionStyle.ts'
import { DialogContent } from './DialogContent.tsx'
import type { DialogRendererProps } from './DialogRenderer.tsx'
import { type DialogLevel, dialogLevels } from './dialogLevels.ts'
import { useShownDialog } from './useShownDialog.ts'

const movements = {
  drop: {
    enter: transitionStyle(motionTransition('gesture', { duration: 0.6, bounce: 0.5 })),
    exit: transitionStyle(motionTransition('gesture', { duration: 0.3, bounce: 0.5 })),
  },
  slideUp: {
    enter: transitionStyle(motionTransition('gesture', { duration: 0.48, bounce: 0.14 })),
    exit: transitionStyle(motionTransition('gesture', { duration: 0.34, bounce: 0 })),
  },
}

interface ModalDialogProps extends DialogRendererProps {
  isOpen: boolean
}

/** The dialog in a frame over the page. On Apple's phones and tablets it slides up as their own do. */
export const ModalDialog = observer(function ModalDialog({ store, level, isOpen }: ModalDialogProps) {
  const isWide = useMediaQuery(wideScreen)
  const hasFingers = useMediaQuery('(pointer: coarse)')
  const frame = useRef<HTMLDivElement>(null)
  const dialog = useShownDialog(isOpen, store)
  const { title, content, size, onlyContent, classNames = {} } = dialog
  const slidesUp = isIOS()
  const isInstant = isOpen ? dialog.instantEnter && (slidesUp || !isWide) : store.instantExit
  const movement = movements[slidesUp ? 'slideUp' : 'drop'][isOpen ? 'enter' : 'exit']
  const { surface, backdrop } = dialogLevels[level]

  const close = () => {
    if (!store.preventClose) store.close()
  }

  return (
    <BackAwareModal
      isOpen={isOpen}
      onOpenChange={close}
      ref={frame}
      // A field that has the focus from the start would open the phone's keyboard over what is to be read.
      initialFocus={hasFingers ? frame : undefined}
      data-overlay-level={level}
      aria-label={onlyContent && typeof title === 'string' && title ? title : undefined}
      backdrop="blur"
      size={size}
      placement={slidesUp ? slideUpPlacement(dialog, isWide) : dialog.placement}
      isDismissable={dialog.isDismissable}
      hideCloseButton={onlyContent || (size === 'full' && !slidesUp)}
      className={classes(
        'dialog',
        slidesUp && 'dialog-slides-up',
        isInstant && 'dialog-instant',
        dialog.transparent && 'border-transparent bg-transparent shadow-none',
        dialog.className,
      )}
      classNames={{
        ...classNames,
        wrapper: classes(surface, classNames.wrapper),
        backdrop: classes(backdrop, isInstant && 'dialog-instant', classNames.backdrop),
      }}
      style={{ ...movement, maxWidth: slidesUp && isWide ? slideUpWidth(size) : undefined }}
    >
      {onlyContent ? (
        <div className="dialog-only-content" data-overlay-only-content-body>
          {dialog.showOnlyContentCloseButton && <DialogFloatingCloseButton onClose={close} level={level} />}
          <DialogContent content={content} />
        </div>
      ) : (
        <>
          {title && <PanelHeader className={classes('ps-4', classNames.header)}>{title}</PanelHeader>}
          <PanelBody
            ref={keepFieldInSight}
            className={classes(dialog.noPadding ? 'p-0' : 'p-2 md:p-4', classNames.body)}
          >
            <DialogContent content={content} />
          </PanelBody>
        </>
      )}
    </BackAwareModal>
  )
})

/** How much of an iPad's screen each size takes. */
const shares: Record<DialogSize, number> = {
  xs: 1 / 4,
  sm: 1 / 3,
  md: 1 / 2,
  lg: 2 / 3,
  xl: 3 / 4,
  '2xl': 4 / 5,
  '3xl': 5 / 6,
  '4xl': 11 / 12,
  '5xl': 1,
  full: 1,
}

const slideUpWidth = (size: DialogSize = 'full') => `calc(min(100vw, 1536px) * ${shares[size]})`

/** On an iPhone dialogs lie at the lower edge, where thumbs are, unless a keyboard is about to rise there. */
function slideUpPlacement(
  { placement = 'auto', instantEnter = false }: Pick<DialogOptions, 'placement' | 'instantEnter'>,
  isWide: boolean,
) {
  if (isWide || (placement === 'center' && !instantEnter)) return 'center'
  return instantEnter || placement.startsWith('top') ? 'top' : 'bottom'
}

const buttonMotion = transitionStyle({ duration: 0.8, bounce: 0.57, velocity: 0 })
const crossMotion = transitionStyle({ duration: 0.7, bounce: 0.42, velocity: 0 })

interface DialogFloatingCloseButtonProps {
  onClose: () => void
  level: DialogLevel
}

/** Closes a dialog that has no frame to put a button into. */
export function DialogFloatingCloseButton({ onClose, level }: DialogFloatingCloseButtonProps) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      className={classes('dialog-floating-close', dialogLevels[level].surface)}
      style={buttonMotion}
      aria-label={t('close')}
      onClick={onClose}
    >
      <span className="dialog-floating-cross flex" style={crossMotion}>
        <Icon icon="tabler:x" width={18} />
      </span>
    </button>
  )
}
