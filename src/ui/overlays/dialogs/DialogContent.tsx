// Shared by modal and sheet.
import { useLayoutEffect, useRef } from 'react'
import type { DialogOptions, DialogState } from '../../../stores/DialogStore.ts'

export function DialogContent({ content: Content }: Pick<DialogOptions, 'content'>) {
  return typeof Content === 'function' ? <Content /> : Content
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
    instantEnter: store.instantEnter,
  }
  const last = useRef(current)
  useLayoutEffect(() => {
    if (isOpen) last.current = current
  })
  return isOpen ? current : last.current
}
