import './writing.css'
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { findPortalContainer } from '../../ui/controls/floating/portalContainer.ts'
import { placeBeside } from './placeBeside.ts'

interface SelectionAnchoredPopoverProps {
  content: ReactNode
  show: boolean
  onHide: () => void
  /** In window coordinates. */
  anchorRect?: DOMRect
  /** In pixels. */
  maxHeight?: number
  maxWidth?: number
  closeOnClickOutside?: boolean
}

/** A panel beside selected text. Keeps its state while hidden. */
export function SelectionAnchoredPopover(props: SelectionAnchoredPopoverProps) {
  const { content, show, onHide, anchorRect, maxHeight = 200, maxWidth = 250 } = props
  const { closeOnClickOutside = true } = props
  const panel = useRef<HTMLDivElement>(null)
  const [size, setSize] = useState({ width: maxWidth, height: maxHeight })
  useLayoutEffect(() => {
    if (!panel.current) return
    const sizes = new ResizeObserver(([entry]) => {
      const [box] = entry?.borderBoxSize ?? []
      if (box) setSize({ width: box.inlineSize, height: box.blockSize })
    })
    sizes.observe(panel.current)
    return () => sizes.disconnect()
  }, [])

  const hide = useEffectEvent(() => onHide())
  useEffect(() => {
    if (!show || !closeOnClickOutside) return
    const press = ({ target }: MouseEvent) => {
      if (!(target instanceof Node && panel.current?.contains(target))) hide()
    }
    document.addEventListener('mousedown', press)
    return () => document.removeEventListener('mousedown', press)
  }, [show, closeOnClickOutside])

  const view = { width: window.innerWidth, height: window.innerHeight }
  return createPortal(
    <div
      ref={panel}
      className="anchored-panel overlay-floating"
      inert={!show}
      style={{ ...placeBeside(anchorRect, size, view), maxHeight, maxWidth }}
    >
      {content}
    </div>,
    findPortalContainer() ?? document.body,
  )
}
