import { type RefObject, useEffect, useEffectEvent } from 'react'
import { flushSync } from 'react-dom'
import { useReducedMotionSnapshot } from '../../icons/useReducedMotionSnapshot.ts'
import { SheetMover } from './SheetMover.ts'
import { type SheetGoal, sheetRelease } from './sheetRelease.ts'
import { compactHeightOf } from './sheetSurface.ts'
import { watchBodyDrag } from './watchBodyDrag.ts'
import { watchHandle } from './watchHandle.ts'

export interface SheetGestureOptions {
  expanded: boolean
  onExpandedChange: (expanded: boolean) => void
  /** Without it the sheet can't be closed. */
  onDismiss?: () => void
  /** What pulling the expanded sheet down does. */
  expandedDragBehavior?: 'collapse' | 'dismiss'
  /** What a press on the handle does. */
  handleClickBehavior?: 'toggle' | 'dismiss'
  /** Finds the sheet around the handle. */
  surfaceSelector?: string
}

/** What fingers, mouse and keyboard do with the sheet around a handle. */
export function useSheetGestures(
  handle: RefObject<HTMLElement | null>,
  {
    expanded,
    onExpandedChange,
    onDismiss,
    expandedDragBehavior = 'collapse',
    handleClickBehavior = 'toggle',
    surfaceSelector = '[data-mobile-editor-sheet-surface]',
  }: SheetGestureOptions,
) {
  const reducedMotion = useReducedMotionSnapshot()
  const canDismiss = onDismiss !== undefined

  const dismissed = useEffectEvent(() => onDismiss?.())
  const arrange = useEffectEvent((next: boolean) => {
    // At once: the sheet moves to the place that its new form has.
    if (next !== expanded) flushSync(() => onExpandedChange(next))
  })
  const pullsBody = useEffectEvent(() => expanded && canDismiss)
  const pressGoal = useEffectEvent((): SheetGoal => {
    if (handleClickBehavior === 'dismiss') return 'dismiss'
    return expanded ? 'collapse' : 'expand'
  })
  const releaseGoal = useEffectEvent((surface: HTMLElement | null, travel: number, speed: number) =>
    sheetRelease({
      isExpanded: expanded,
      travel,
      speed,
      height: surface?.offsetHeight ?? window.innerHeight,
      way: Math.max(0, window.innerHeight - compactHeightOf(surface)),
      canDismiss,
      expandedDrag: expandedDragBehavior,
    }),
  )

  useEffect(() => {
    if (!handle.current) return
    const surface = handle.current.closest<HTMLElement>(surfaceSelector)
    const mover = surface && new SheetMover(surface, { canDismiss, reducedMotion })

    const go = async (goal: SheetGoal, speed = 0) => {
      if (goal === 'dismiss') {
        if (!mover || (await mover.dismiss())) dismissed()
      } else if (mover) await mover.settle(speed, () => arrange(goal === 'expand'))
      // Where there is no sheet to make smaller, the handle only asks for more room.
      else if (goal === 'expand') arrange(true)
    }
    const endHandle = watchHandle(handle.current, {
      grabbed: () => mover?.grab(),
      dragged: (travel) => mover?.drag(travel),
      released: (travel, speed) => void go(releaseGoal(surface, travel, speed), speed),
      pressed: () => void go(pressGoal()),
    })
    const endBody =
      mover && watchBodyDrag(surface, { mover, isActive: pullsBody, released: (goal) => void go(goal) })
    return () => {
      endHandle()
      endBody?.()
    }
  }, [handle, surfaceSelector, reducedMotion, canDismiss])
}
