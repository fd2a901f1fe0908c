// What reorderable rows consist of, beside `useRowDrag`.
import { type KeyboardEvent, type ReactNode, type RefObject, useEffect, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../icons/Icon.tsx'
import { onDemand } from '../onDemand.tsx'
import type { DragLayerProps } from './DragLayer.tsx'
import type { MovedRow } from './useRowDrag.ts'

const DragLayer = onDemand(async () => (await import('./DragLayer.tsx')).DragLayer)

/** Makes rows draggable once its code has loaded: 30 KB, which would delay the first note. */
export function RowDrag(props: DragLayerProps) {
  const [isTried, setTried] = useDragAttempt(props.list)
  // Undefined rather than false: nobody opens it, so it must not wait for an idle browser.
  return <DragLayer {...props} isOpen={isTried || undefined} onOpenChange={setTried} />
}

/** Milliseconds. Shorter presses are clicks. */
const longPress = 350

/** Whether somebody tries to drag a row before the code for it is there. */
function useDragAttempt(list: RefObject<HTMLElement | null>) {
  const [isTried, setTried] = useState(false)
  useEffect(() => {
    const controller = new AbortController()
    const { signal } = controller
    let timer: ReturnType<typeof setTimeout> | undefined
    const end = () => clearTimeout(timer)
    const begin = () => {
      if (!DragLayer.isLoaded()) timer = setTimeout(() => setTried(true), longPress)
    }
    list.current?.addEventListener('pointerdown', begin, { signal })
    for (const type of ['pointerup', 'pointercancel']) window.addEventListener(type, end, { signal })
    return () => {
      end()
      controller.abort()
    }
  }, [list])
  return [isTried, setTried] as const
}

interface RowHandleProps {
  label: string
  /** Moves the row up or down by one. */
  onStep: (by: -1 | 1) => void
}

const steps = new Map<string, -1 | 1>([
  ['ArrowUp', -1],
  ['ArrowDown', 1],
])

/** Moves a row by dragging or with the arrow keys. */
export function RowHandle({ label, onStep }: RowHandleProps) {
  const { t } = useTranslation()
  const move = (event: KeyboardEvent) => {
    const by = steps.get(event.key)
    if (!by) return
    event.preventDefault()
    onStep(by)
  }
  return (
    <button
      type="button"
      data-row-handle
      className="row-handle"
      aria-label={label}
      aria-keyshortcuts="ArrowUp ArrowDown"
      title={t('drag-to-reorder')}
      onKeyDown={move}
    >
      <Icon icon="tabler:grip-vertical" width={16} />
    </button>
  )
}

/** The preview of a dragged row under the pointer. */
export function RowCard({ icon, title }: { icon: ReactNode; title: string }) {
  return (
    <span className="row-card">
      {icon}
      <bdi className="min-w-0 flex-1 truncate">{title}</bdi>
      <Icon icon="tabler:grip-vertical" width={16} className="text-muted" />
    </span>
  )
}

interface RowAnnouncementProps {
  moved: MovedRow | undefined
  name: string | undefined
}

/** Announces a row's new position to screen readers after a keyboard move. */
export function RowAnnouncement({ moved, name }: RowAnnouncementProps) {
  const { t } = useTranslation()
  return (
    <p role="status" className="sr-only">
      {moved && t('row-place', { name, place: moved.position, count: moved.count })}
    </p>
  )
}
