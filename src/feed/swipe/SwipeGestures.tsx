import './swipe.css'
import { observer } from 'mobx-react-lite'
import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { createPortal } from 'react-dom'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { changeWithMessage } from '../../notes/commands/changeNotes.ts'
import { type NoteCommand, noteCommands } from '../../notes/commands/noteCommands.tsx'
import { offlineCommands } from '../../notes/commands/offlineCommands.ts'
import { selectNote } from '../../notes/menu/noteMenu.ts'
import { notesIn } from '../../notes/slots/useCardField.ts'
import { inlineSign } from '../../platform/inlinePosition.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { scrollsHorizontally } from '../../ui/scrollsHorizontally.ts'
import { hapticTap } from './hapticTap.ts'
import { LiftedCard } from './LiftedCard.tsx'
import { actionWidth, directionOf, isOpenAfter, longPress, moveCancel, swipedTo } from './swipeGesture.ts'

/** These have a use of their own for a finger. */
const ownGestures =
  'textarea, audio, video, [type="range"], [role="slider"], [contenteditable="true"], .swipe-actions'

interface Touch {
  card: HTMLElement
  x: number
  y: number
  base: number
  /** A finger on wide code or a wide table scrolls that. */
  canSwipe: boolean
  direction: 'horizontal' | 'vertical' | undefined
  hasLifted: boolean
}

function closeCard(card: HTMLElement) {
  shiftCard(card, 0, false)
  card.removeAttribute('data-swipe-open')
  card.removeAttribute('data-no-sidebar-swipe')
}

function shiftCard(card: HTMLElement, offset: number, isTracked: boolean) {
  const style = card.querySelector<HTMLElement>('.note-card')?.style
  if (!style) return
  style.transition = isTracked ? 'none' : 'transform 0.3s ease-out'
  style.transform = offset === 0 ? '' : `translateX(${offset * inlineSign()}px)`
}

/**
 * The touch gestures of all cards in a list on phones: a swipe to the left, in Arabic to the right,
 * uncovers two actions, a long press lifts the card and opens its menu. One component,
 * because a wrapper around each card would slow down scrolling.
 */
export function SwipeGestures({ surface }: { surface: RefObject<HTMLElement | null> }) {
  const [openCard, setOpenCard] = useState<HTMLElement>()
  const [lifted, setLifted] = useState<HTMLElement>()

  const close = () => {
    if (openCard) closeCard(openCard)
    setOpenCard(undefined)
  }
  const offsetOf = useEffectEvent((card: HTMLElement) => (card === openCard ? -actionWidth : 0))
  const uncover = useEffectEvent((card: HTMLElement) => {
    if (openCard && openCard !== card) closeCard(openCard)
    setOpenCard(card)
  })
  const settle = useEffectEvent((card: HTMLElement, offset: number) => {
    const isOpen = isOpenAfter(offset)
    const wasOpen = card.dataset.swipeOpen !== undefined
    shiftCard(card, isOpen ? -actionWidth : 0, false)
    card.toggleAttribute('data-swipe-open', isOpen)
    // Otherwise the swipe that closes the actions would also open the sidebar.
    card.toggleAttribute('data-no-sidebar-swipe', isOpen)
    if (isOpen && !wasOpen) hapticTap()
    if (!isOpen && card === openCard) setOpenCard(undefined)
  })
  const lift = useEffectEvent((card: HTMLElement) => {
    const note = noteOf(card)
    if (!note) return
    close()
    selectNote(note)
    hapticTap()
    setLifted(card)
  })

  useEffect(() => {
    const list = surface.current
    if (!list) return
    let touch: Touch | undefined
    let offset = 0
    let timer: ReturnType<typeof setTimeout> | undefined

    function cancelPress() {
      clearTimeout(timer)
      touch?.card.removeAttribute('data-press-charge')
    }

    function start({ touches, target }: TouchEvent) {
      const [finger] = touches
      if (!finger || touches.length > 1 || !(target instanceof Element)) return
      const card = target.closest<HTMLElement>('[data-note-card-id]')
      if (
        !card ||
        !noteOf(card) ||
        RootStore.Get(QuenzoStore).isMultiSelectMode ||
        target.closest(ownGestures)
      )
        return
      offset = offsetOf(card)
      touch = {
        card,
        x: finger.clientX,
        y: finger.clientY,
        base: offset,
        canSwipe: !scrollsHorizontally(target),
        direction: undefined,
        hasLifted: false,
      }
      const pressed = touch
      timer = setTimeout(() => {
        card.dataset.pressCharge = 'true'
        timer = setTimeout(() => {
          card.removeAttribute('data-press-charge')
          pressed.hasLifted = true
          lift(card)
        }, longPress.lift)
      }, longPress.charge)
    }

    function follow(event: TouchEvent) {
      const [finger] = event.touches
      if (!touch || !finger) return
      if (touch.hasLifted) return event.preventDefault()
      const [dx, dy] = [(finger.clientX - touch.x) * inlineSign(), finger.clientY - touch.y]
      if (Math.max(Math.abs(dx), Math.abs(dy)) > moveCancel) cancelPress()
      if (!touch.canSwipe) return
      touch.direction ??= directionOf(dx, dy)
      if (touch.direction === 'vertical') touch = undefined
      if (touch?.direction !== 'horizontal') return
      // A swipe to the right over a closed card belongs to the sidebar.
      if (touch.base === 0 && dx > 0 && offset === 0) return
      event.preventDefault()
      uncover(touch.card)
      offset = swipedTo(touch.base, dx)
      shiftCard(touch.card, offset, true)
    }

    function end(event: TouchEvent) {
      cancelPress()
      const ended = touch
      touch = undefined
      if (!ended) return
      // The click after a long press would open the note.
      if (ended.hasLifted) return event.preventDefault()
      if (ended.direction === 'horizontal') return settle(ended.card, offset)
      if (ended.base === 0) return
      // A tap that hides the actions would also open the note, or tick a task.
      event.preventDefault()
      settle(ended.card, 0)
    }

    /** The browser's own long press would open a second menu or select text. */
    const suppressMenu = (event: Event) => event.preventDefault()

    const controller = new AbortController()
    const { signal } = controller
    list.addEventListener('touchstart', start, { signal, passive: true })
    list.addEventListener('touchmove', follow, { signal, passive: false })
    list.addEventListener('touchend', end, { signal })
    list.addEventListener('touchcancel', end, { signal })
    list.addEventListener('contextmenu', suppressMenu, { signal, capture: true })
    return () => {
      controller.abort()
      clearTimeout(timer)
    }
  }, [surface])

  return (
    <>
      {openCard && createPortal(<SwipeActions card={openCard} onDone={close} />, openCard)}
      {lifted && <LiftedCard card={lifted} onClose={() => setLifted(undefined)} />}
    </>
  )
}

/** Undefined while the note is being sent: nothing can be done with it yet. */
function noteOf(card: HTMLElement): LegacyNote | undefined {
  const field = card.closest('[data-card-field]')
  return field
    ? notesIn(field).find(({ id, isOnItsWay }) => id === card.dataset.noteCardId && !isOnItsWay)
    : undefined
}

interface SwipeActionsProps {
  card: HTMLElement
  onDone: () => void
}

const SwipeActions = observer(function SwipeActions({ card, onDone }: SwipeActionsProps) {
  const { t } = useTranslation()
  const note = noteOf(card)
  if (!note) return null
  const { trash, purge } = noteCommands
  const first = note.isOffline ? offlineCommands.edit : noteCommands.pin
  const deletion = note.isOffline ? offlineCommands.delete : note.isRecycle ? purge : trash
  const act =
    ({ run }: Pick<NoteCommand, 'run'>) =>
    (event: React.MouseEvent) => {
      event.stopPropagation()
      onDone()
      run([note], changeWithMessage)
    }
  return (
    <div className="swipe-actions">
      <button type="button" className="swipe-pin" onClick={act(first)}>
        <Icon icon={first.icon} width={24} />
        {first.label(note, t)}
      </button>
      <button type="button" className="swipe-delete" onClick={act(deletion)}>
        <Icon icon={deletion.icon} width={24} />
        {t('delete')}
      </button>
    </div>
  )
})
