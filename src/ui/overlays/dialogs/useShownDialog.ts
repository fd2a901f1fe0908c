import { useLayoutEffect, useRef } from 'react'
import type { DialogSource } from './DialogRenderer.tsx'

/** What the dialog shows. A store forgets this as it closes, while its dialog is still on its way out. */
export function useShownDialog(isOpen: boolean, store: DialogSource) {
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
