import { useRef } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { classes } from '../../controls/classes.ts'
import { type SheetGestureOptions, useSheetGestures } from './useSheetGestures.ts'

interface MobileSheetHandleProps extends SheetGestureOptions {
  className?: string
}

/** The grip at the top of a phone's sheet: drags it between its two heights and away, or changes it by a press. */
export function MobileSheetHandle({ className, ...gestures }: MobileSheetHandleProps) {
  const { t } = useTranslation()
  const handle = useRef<HTMLButtonElement>(null)
  useSheetGestures(handle, gestures)

  const pressed = gestures.expanded ? 'exit-fullscreen' : 'fullscreen'
  return (
    <button
      ref={handle}
      type="button"
      className={classes('sheet-handle', className)}
      aria-label={t(gestures.handleClickBehavior === 'dismiss' ? 'close' : pressed)}
      aria-expanded={gestures.expanded}
      data-mobile-editor-sheet-handle
    />
  )
}
