// Shared by modal and sheet.
import { useCallback, useLayoutEffect, useRef } from 'react'
import type { DialogOptions, DialogState } from '../../../stores/DialogStore.ts'
import { CloseDialogContext } from '../../../stores/useCloseDialog.ts'
import { LoadingIcon } from '../../controls/loading/LoadingIcon.tsx'
import { codeOf, useCode } from '../../onDemand.tsx'
import { useDelayedFlag } from '../../useDelayedFlag.ts'

interface DialogContentProps extends Pick<DialogOptions, 'content'> {
  store: DialogState
}

/** Closes the dialog if the code of its content can't be loaded: an empty one would have no way out. */
export function DialogContent({ content: Content, store }: DialogContentProps) {
  const close = useCallback(() => store.closeContent(Content), [store, Content])
  const element = typeof Content === 'function' ? <Content /> : Content
  const isLoaded = useCode(codeOf(element), { isOpen: true, onOpenChange: close })
  const hasSpinner = useDelayedFlag(!isLoaded, 180)
  if (isLoaded) return <CloseDialogContext value={close}>{element}</CloseDialogContext>
  return hasSpinner && <LoadingIcon size={28} className="dialog-loading" />
}

/** The options to render. A store resets them on closing, but the exit animation still needs the last ones. */
export function useDialogSnapshot(isOpen: boolean, store: DialogState) {
  const current = {
    title: store.title,
    content: store.content,
    size: store.size,
    placement: store.placement,
    className: store.className,
    classNames: store.classNames,
    noPadding: store.noPadding,
    transparent: store.transparent,
    onlyContent: store.onlyContent,
    showOnlyContentCloseButton: store.showOnlyContentCloseButton,
    isDismissable: store.isDismissable,
    preventClose: store.preventClose,
    instantEnter: store.instantEnter,
    finalFocus: store.finalFocus,
  }
  const last = useRef(current)
  useLayoutEffect(() => {
    if (isOpen) last.current = current
  })
  return isOpen ? current : last.current
}
