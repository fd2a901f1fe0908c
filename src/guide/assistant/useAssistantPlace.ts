import { useEffect, useMemo, useRef, useState } from 'react'
import {
  clampMascotPosition,
  clampPanelPosition,
  defaultMascotPosition,
  type Position,
  panelSize,
  rescaleMascotPosition,
  type Size,
  viewportSize,
} from './assistantGeometry.ts'

interface Places {
  viewport: Size
  mascot: Position
  /** Width and height of the mascot. */
  size: number
  /** Set once the user has dragged the panel. Otherwise it opens from the mascot's corner. */
  panel?: Position
}

/** The positions of the mascot and the panel. */
export function useAssistantPlace(size: number) {
  const [places, setPlaces] = useState<Places>(() => ({
    viewport: viewportSize(),
    mascot: defaultMascotPosition(size),
    size,
  }))
  const live = useRef(places)
  const mascot = useRef<HTMLDivElement>(null)
  const panel = useRef<HTMLElement>(null)

  const mover = useMemo(() => {
    /** Writes the positions directly into the styles, so that dragging needs no renders. */
    function move(next: Partial<Places>) {
      live.current = { ...live.current, ...next }
      if (mascot.current) mascot.current.style.translate = translateTo(live.current.mascot)
      if (panel.current) panel.current.style.translate = translateTo(panelPlace(live.current))
    }
    return { move, settle: () => setPlaces(live.current), current: () => live.current }
  }, [])

  useEffect(() => {
    function resize() {
      const { viewport: before, mascot, panel, size } = live.current
      const viewport = viewportSize()
      mover.move({
        viewport,
        mascot: rescaleMascotPosition(mascot, before, viewport, size),
        panel: panel && clampPanelPosition(panel, panelSize(viewport)),
      })
      mover.settle()
    }
    window.addEventListener('resize', resize)
    return () => window.removeEventListener('resize', resize)
  }, [mover])

  // Keeps the lower right corner in place when the size changes.
  useEffect(() => {
    const { viewport, mascot, size: before } = live.current
    if (size === before) return
    const corner = { x: mascot.x + before - size, y: mascot.y + before - size }
    mover.move({ size, mascot: clampMascotPosition(corner, viewport, size) })
    mover.settle()
  }, [size, mover])

  return {
    ...mover,
    mascot: {
      ref: mascot,
      style: { width: places.size, height: places.size, translate: translateTo(places.mascot) },
    },
    panel: {
      ref: panel,
      style: { ...panelSize(places.viewport), translate: translateTo(panelPlace(places)) },
    },
  }
}

export type AssistantPlace = ReturnType<typeof useAssistantPlace>

const translateTo = ({ x, y }: Position) => `${x}px ${y}px`

/** The panel shares its lower right corner with the mascot, unless the user has dragged it. */
export function panelPlace({ viewport, mascot, size: mascotSize, panel }: Places): Position {
  const size = panelSize(viewport)
  const atMascot = { x: mascot.x + mascotSize - size.width, y: mascot.y + mascotSize - size.height }
  return clampPanelPosition(panel ?? atMascot, size)
}
