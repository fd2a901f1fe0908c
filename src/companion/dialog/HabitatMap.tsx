import './habitatMap.css'
import { type CSSProperties, type PointerEvent, useEffect, useRef, useState } from 'react'
import type { SpeciesId } from '../../contracts/companion/companion.ts'
import { textIn } from '../../texts/textPair.ts'
import { localizedSpecies } from '../catalogue/localizedSpecies.ts'
import { worldAssetUrl } from '../catalogue/mediaUrls.ts'
import { CompanionMedia } from '../media/CompanionMedia.tsx'
import { type MapView, wholeMap, zoomMap } from './mapView.ts'

interface HabitatMapProps {
  locale: string
  onSelect: (speciesId: SpeciesId) => void
}

/** A map of the companions' homes that can be dragged and zoomed. */
export function HabitatMap({ locale, onSelect }: HabitatMapProps) {
  const text = textIn(locale)
  const frame = useRef<HTMLDivElement>(null)
  const [view, setView] = useState(wholeMap)
  const { stage, ...dragging } = useMapDrag(view, setView)

  useEffect(() => {
    const element = frame.current
    // React's wheel listeners are passive and can't prevent scrolling.
    const zoom = (event: WheelEvent) => {
      event.preventDefault()
      if (!element) return
      const { left, top, width, height } = element.getBoundingClientRect()
      const point = { x: event.clientX - left - width / 2, y: event.clientY - top - height / 2 }
      setView((before) => zoomMap(before, event.deltaY < 0 ? 0.18 : -0.18, point))
    }
    element?.addEventListener('wheel', zoom, { passive: false })
    return () => element?.removeEventListener('wheel', zoom)
  }, [])

  const zoomBy = (change: number) => () => setView((before) => zoomMap(before, change))
  return (
    <div ref={frame} className="habitat-map">
      <div className="habitat-surface" {...dragging}>
        <div ref={stage} className="habitat-stage" style={stageStyle(view)}>
          <img
            src={worldAssetUrl('codex-map.jpg')}
            alt={text({ en: 'Companion Planet habitat map', zh: '萌伴星球栖息地图' })}
            draggable={false}
          />
          {localizedSpecies(locale).map(({ id, name, map }) => (
            <button
              key={id}
              type="button"
              className="habitat-marker"
              style={{ left: `${map.x}%`, top: `${map.y}%` }}
              aria-label={text({ en: `View ${name}`, zh: `查看${name}` })}
              onPointerDown={(event) => event.stopPropagation()}
              onClick={() => onSelect(id)}
            >
              <CompanionMedia speciesId={id} form={1} alt="" animate={false} loading="eager" />
              <span>{name}</span>
            </button>
          ))}
        </div>
      </div>
      <p className="habitat-hint">
        {text({ en: 'Scroll to zoom · Drag to explore', zh: '滚轮缩放 · 拖动地图' })}
      </p>
      <div className="habitat-controls">
        <button type="button" aria-label={text({ en: 'Zoom out', zh: '缩小地图' })} onClick={zoomBy(-0.25)}>
          −
        </button>
        <button
          type="button"
          aria-label={text({ en: 'Reset map', zh: '重置地图' })}
          onClick={() => setView(wholeMap)}
        >
          {Math.round(view.zoom * 100)}%
        </button>
        <button type="button" aria-label={text({ en: 'Zoom in', zh: '放大地图' })} onClick={zoomBy(0.25)}>
          ＋
        </button>
      </div>
    </div>
  )
}

/** The markers use `--zoom` to keep their size, so that zooming in separates close ones. */
const stageStyle = ({ zoom, x, y }: MapView) =>
  ({ '--zoom': zoom, transform: `translate(${x}px, ${y}px) scale(${zoom})` }) as CSSProperties

/** Moves the map without renders during a drag. */
function useMapDrag(view: MapView, setView: (view: MapView) => void) {
  const stage = useRef<HTMLDivElement>(null)
  const drag = useRef<{ id: number; from: { x: number; y: number }; view: MapView }>(undefined)
  const frame = useRef(0)
  useEffect(() => () => cancelAnimationFrame(frame.current), [])

  const end = ({ pointerId }: PointerEvent) => {
    if (drag.current?.id !== pointerId) return
    cancelAnimationFrame(frame.current)
    setView(drag.current.view)
    drag.current = undefined
  }
  return {
    stage,
    onPointerDown(event: PointerEvent) {
      event.currentTarget.setPointerCapture(event.pointerId)
      const from = { x: event.clientX - view.x, y: event.clientY - view.y }
      drag.current = { id: event.pointerId, from, view }
    },
    onPointerMove({ pointerId, clientX, clientY }: PointerEvent) {
      const current = drag.current
      if (current?.id !== pointerId) return
      current.view = { ...view, x: clientX - current.from.x, y: clientY - current.from.y }
      cancelAnimationFrame(frame.current)
      frame.current = requestAnimationFrame(() => {
        if (stage.current) stage.current.style.transform = String(stageStyle(current.view).transform)
      })
    },
    onPointerUp: end,
    onPointerCancel: end,
  }
}
