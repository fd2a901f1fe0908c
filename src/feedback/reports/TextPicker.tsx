import './reports.css'
import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { findFeedbackTarget, ownControls } from './pageTexts.ts'

interface TextPickerProps {
  onPick: (element: Element) => void
  onCancel: () => void
}

/** Bar for picking a text. The page stays usable until then: most texts are in menus and dialogs. */
export function TextPicker({ onPick, onCancel }: TextPickerProps) {
  const { t } = useTranslation()
  const [isSelecting, setSelecting] = useState(false)
  const goBack = useEffectEvent(() => (isSelecting ? setSelecting(false) : onCancel()))
  // Not after the paint, when the key may have been pressed already.
  useLayoutEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      if (event.key !== 'Escape') return
      // Otherwise the key would also close the dialog with the text.
      event.stopImmediatePropagation()
      event.preventDefault()
      goBack()
    }
    window.addEventListener('keydown', onKey, { capture: true })
    return () => window.removeEventListener('keydown', onKey, { capture: true })
  }, [])

  return createPortal(
    <>
      {isSelecting && <Selection onPick={onPick} />}
      {/* A live region stays usable while a dialog makes the rest of the page inert. */}
      <div
        {...ownControls}
        data-above-layers
        role="status"
        aria-live="polite"
        className="picker-bar"
        // Menus close when they lose the focus.
        onMouseDown={(event) => event.preventDefault()}
      >
        <Icon icon="tabler:language" width={20} />
        <div className="min-w-0 flex-[1_1_8rem]">
          <p className="font-medium">
            {t(isSelecting ? 'translation-feedback-click-text' : 'translation-feedback-browse-hint')}
          </p>
          <p className="text-muted text-xs max-md:hidden">{t('translation-feedback-escape-hint')}</p>
        </div>
        <div className="ms-auto flex items-center gap-3">
          <Button
            size="sm"
            variant={isSelecting ? 'secondary' : 'primary'}
            onClick={() => setSelecting(!isSelecting)}
          >
            {t(isSelecting ? 'stop-selecting' : 'select-text')}
          </Button>
          <IconButton
            tooltip="cancel"
            icon="tabler:x"
            tooltipSide="top"
            containerSize={32}
            onClick={onCancel}
          />
        </div>
      </div>
    </>,
    document.body,
  )
}

/** All events of a press. Blocking only the click would be too late: menu buttons react to earlier events. */
const presses = [
  'pointerdown',
  'pointerup',
  'mousedown',
  'mouseup',
  'touchstart',
  'touchend',
  'dblclick',
  'auxclick',
  'contextmenu',
  'click',
]

/** Highlights the text under the pointer, and intercepts the next click. */
function Selection({ onPick }: Pick<TextPickerProps, 'onPick'>) {
  const [target, setTarget] = useState<Element>()
  const [, measureAgain] = useState({})
  const pick = useEffectEvent(onPick)

  // Not after the paint, when the key may have been pressed already.
  useLayoutEffect(() => {
    const controller = new AbortController()
    const { signal } = controller
    const hold = (event: Event) => {
      const element = findFeedbackTarget(event.target)
      if (!element) return
      event.stopImmediatePropagation()
      // Browsers send no click after a cancelled touch.
      if (!event.type.startsWith('touch')) event.preventDefault()
      if (event.type === 'click') pick(element)
    }
    const measure = () => measureAgain({})
    // Captured on the window, before any listener of the page.
    for (const type of presses) window.addEventListener(type, hold, { capture: true, signal })
    document.addEventListener('pointerover', (event) => setTarget(findFeedbackTarget(event.target)), {
      capture: true,
      signal,
    })
    window.addEventListener('resize', measure, { signal })
    window.addEventListener('scroll', measure, { capture: true, signal })
    document.documentElement.classList.add('translation-feedback-picking')
    return () => {
      controller.abort()
      document.documentElement.classList.remove('translation-feedback-picking')
    }
  }, [])

  if (!target) return null
  const { top, left, width, height } = target.getBoundingClientRect()
  return <div {...ownControls} className="picker-highlight" style={{ top, left, width, height }} />
}
