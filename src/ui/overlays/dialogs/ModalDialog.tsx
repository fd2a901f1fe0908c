import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { isIOS } from '../../../platform/appleSystem.ts'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import type { DialogOptions, DialogSize, DialogState } from '../../../stores/DialogStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { classes } from '../../controls/classes.ts'
import { BackAwareModal } from '../../controls/panels/Modal.tsx'
import { PanelBody, PanelHeader } from '../../controls/panels/Panel.tsx'
import { Icon } from '../../icons/Icon.tsx'
import { keepFocusedFieldVisible } from '../keepFocusedFieldVisible.ts'
import { motionTransition, transitionStyle } from '../motion/motionTransition.ts'
import { DialogContent, useDialogSnapshot } from './DialogContent.tsx'

export type DialogLevel = 'primary' | 'nested'

/** The classes with the `z-index` of each level. */
export const dialogLevels: Record<DialogLevel, { backdrop: string; surface: string }> = {
  primary: { backdrop: 'overlay-dialog-backdrop', surface: 'overlay-dialog' },
  nested: { backdrop: 'overlay-nested-backdrop', surface: 'overlay-nested-dialog' },
}

const transitions = {
  drop: {
    enter: transitionStyle(motionTransition('gesture', { duration: 0.6, bounce: 0.5 })),
    exit: transitionStyle(motionTransition('gesture', { duration: 0.3, bounce: 0.5 })),
  },
  slideUp: {
    enter: transitionStyle(motionTransition('gesture', { duration: 0.48, bounce: 0.14 })),
    exit: transitionStyle(motionTransition('gesture', { duration: 0.34, bounce: 0 })),
  },
}

interface ModalDialogProps {
  store: DialogState
  level: DialogLevel
  isOpen: boolean
}

/** Slides up on iOS, as native dialogs do there. */
export const ModalDialog = observer(function ModalDialog({ store, level, isOpen }: ModalDialogProps) {
  const isWide = useMediaQuery(wideScreen)
  const isTouch = useMediaQuery('(pointer: coarse)')
  const frame = useRef<HTMLDivElement>(null)
  const dialog = useDialogSnapshot(isOpen, store)
  const { title, content, size, onlyContent, classNames = {} } = dialog
  const slidesUp = isIOS()
  const isInstant = isOpen ? dialog.instantEnter && (slidesUp || !isWide) : store.instantExit
  const transition = transitions[slidesUp ? 'slideUp' : 'drop'][isOpen ? 'enter' : 'exit']
  const { surface, backdrop } = dialogLevels[level]

  const close = () => {
    if (!store.preventClose) store.close()
  }

  return (
    <BackAwareModal
      isOpen={isOpen}
      onOpenChange={close}
      ref={frame}
      // On touch screens a focused field would open the keyboard over the content.
      initialFocus={isTouch ? frame : undefined}
      finalFocus={dialog.finalFocus && (() => (hasFocus(frame.current) ? dialog.finalFocus?.() : undefined))}
      data-overlay-level={level}
      aria-label={onlyContent && typeof title === 'string' && title ? title : undefined}
      backdrop="blur"
      size={size}
      placement={slidesUp ? slideUpPlacement(dialog, isWide) : dialog.placement}
      isDismissable={dialog.isDismissable}
      hideCloseButton={onlyContent || dialog.preventClose || (size === 'full' && !slidesUp)}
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
      style={{ ...transition, maxWidth: slidesUp && isWide ? slideUpWidth(size) : undefined }}
    >
      {onlyContent ? (
        <div className="dialog-only-content" data-overlay-only-content-body>
          {dialog.showOnlyContentCloseButton && <DialogFloatingCloseButton onClose={close} level={level} />}
          <DialogContent content={content} store={store} />
        </div>
      ) : (
        <>
          {title && <PanelHeader className={classes('ps-4', classNames.header)}>{title}</PanelHeader>}
          <PanelBody
            ref={keepFocusedFieldVisible}
            className={classes(dialog.noPadding ? 'p-0' : 'p-4', classNames.body)}
          >
            <DialogContent content={content} store={store} />
          </PanelBody>
        </>
      )}
    </BackAwareModal>
  )
})

/** A dialog fades out for a moment, in which people may begin to write elsewhere. */
const hasFocus = (frame: Element | null) =>
  document.activeElement === document.body || frame?.contains(document.activeElement)

/** The share of an iPad's width for each size. */
const widthShares: Record<DialogSize, number> = {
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

const slideUpWidth = (size: DialogSize = 'full') => `calc(min(100vw, 1536px) * ${widthShares[size]})`

/** On iPhones the bottom, within reach of the thumb, unless the keyboard is about to open there. */
function slideUpPlacement(
  { placement = 'auto', instantEnter = false }: Pick<DialogOptions, 'placement' | 'instantEnter'>,
  isWide: boolean,
) {
  if (isWide || (placement === 'center' && !instantEnter)) return 'center'
  return instantEnter || placement.startsWith('top') ? 'top' : 'bottom'
}

const buttonTransition = transitionStyle({ duration: 0.8, bounce: 0.57, velocity: 0 })
const crossTransition = transitionStyle({ duration: 0.7, bounce: 0.42, velocity: 0 })

interface DialogFloatingCloseButtonProps {
  onClose: () => void
  level: DialogLevel
}

/** The close button of a dialog without a frame. */
export function DialogFloatingCloseButton({ onClose, level }: DialogFloatingCloseButtonProps) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      className={classes('dialog-floating-close', dialogLevels[level].surface)}
      style={buttonTransition}
      aria-label={t('close')}
      onClick={onClose}
    >
      <span className="dialog-floating-cross flex" style={crossTransition}>
        <Icon icon="tabler:x" width={18} />
      </span>
    </button>
  )
}
