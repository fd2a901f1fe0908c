import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { classes } from '../../controls/classes.ts'
import { useReducedMotionSnapshot } from '../../useReducedMotionSnapshot.ts'
import { SheetAnimator } from './SheetAnimator.ts'
import { type SheetGoal, sheetRelease } from './sheetRelease.ts'
import { compactHeightOf } from './sheetSurface.ts'
import { watchBodyDrag } from './watchBodyDrag.ts'
import { watchHandle } from './watchHandle.ts'

interface SheetGestureOptions {
  expanded: boolean
  onExpandedChange: (expanded: boolean) => void
  /** Without it the sheet can't be closed. */
  onDismiss?: () => void
  /** What dragging the expanded sheet down does. */
  expandedDragBehavior?: 'collapse' | 'dismiss'
  handleClickBehavior?: 'toggle' | 'dismiss'
  /** Selects the sheet around the handle. */
  surfaceSelector?: string
}

interface MobileSheetHandleProps extends SheetGestureOptions {
  className?: string
}

/** The grip at the top of a sheet: drag it to expand, collapse or close the sheet, or click it. */
export function MobileSheetHandle({ className, ...gestures }: MobileSheetHandleProps) {
  const { t } = useTranslation()
  const handle = useRef<HTMLButtonElement>(null)
  useSheetGestures(handle, gestures)

  const toggleLabel = gestures.expanded ? 'exit-fullscreen' : 'fullscreen'
  return (
    <button
      ref={handle}
      type="button"
      className={classes('sheet-handle', className)}
      aria-label={t(gestures.handleClickBehavior === 'dismiss' ? 'close' : toggleLabel)}
      aria-expanded={gestures.expanded}
      data-mobile-editor-sheet-handle
    />
  )
}

function useSheetGestures(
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

  const dismiss = useEffectEvent(() => onDismiss?.())
  const setExpanded = useEffectEvent((next: boolean) => {
    // Synchronous, because the animator then measures the new resting position.
    if (next !== expanded) flushSync(() => onExpandedChange(next))
  })
  const isBodyDraggable = useEffectEvent(() => expanded && canDismiss)
  const clickGoal = useEffectEvent((): SheetGoal => {
    if (handleClickBehavior === 'dismiss') return 'dismiss'
    return expanded ? 'collapse' : 'expand'
  })
  const releaseGoal = useEffectEvent((surface: HTMLElement | null, travel: number, velocity: number) =>
    sheetRelease({
      isExpanded: expanded,
      travel,
      velocity,
      height: surface?.offsetHeight ?? window.innerHeight,
      expandDistance: Math.max(0, window.innerHeight - compactHeightOf(surface)),
      canDismiss,
      expandedDrag: expandedDragBehavior,
    }),
  )

  useEffect(() => {
    if (!handle.current) return
    const surface = handle.current.closest<HTMLElement>(surfaceSelector)
    const animator = surface && new SheetAnimator(surface, { canDismiss, reducedMotion })

    const moveTo = async (goal: SheetGoal, velocity = 0) => {
      if (goal === 'dismiss') {
        if (!animator || (await animator.dismiss())) dismiss()
      } else if (animator) await animator.settle(velocity, () => setExpanded(goal === 'expand'))
      // Without a sheet around it the handle can only expand.
      else if (goal === 'expand') setExpanded(true)
    }
    const stopHandle = watchHandle(handle.current, {
      onDragStart: () => animator?.startDrag(),
      onDrag: (travel) => animator?.moveBy(travel),
      onRelease: (travel, velocity) => void moveTo(releaseGoal(surface, travel, velocity), velocity),
      onClick: () => void moveTo(clickGoal()),
    })
    const stopBody =
      animator &&
      watchBodyDrag(surface, { animator, isActive: isBodyDraggable, onRelease: (goal) => void moveTo(goal) })
    return () => {
      stopHandle()
      stopBody?.()
    }
  }, [handle, surfaceSelector, reducedMotion, canDismiss])
}
