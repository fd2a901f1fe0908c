import {
  type MouseEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { inlineSign } from '../../platform/inlinePosition.ts'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'
import {
  type AnimatedNumber,
  useAnimatedNumber,
  useAnimatedStyle,
} from '../../ui/overlays/motion/AnimatedNumber.ts'
import { NoteStamp } from './NoteStamp.tsx'
import { springs, timingOf } from './springs.ts'
import { WalkArticle } from './WalkArticle.tsx'
import { isShort } from './walkText.ts'

interface WalkCardProps {
  note: Note
  /** Set to how far the card is pulled, by the one on top. */
  pulled: RefObject<PulledCard | null>
  /** Of the move that brought the card, or takes it away. */
  direction: 1 | -1
  /** No longer on top: it moves away, and then `onGone` is called. */
  isLeaving?: boolean
  /** It has left the deck, not only the top. */
  isTaken?: boolean
  onGone?: () => void
  onRead?: () => void
  onEdit?: () => void
}

/** Pixels that the finger has gone to the right, and down. */
export interface PulledCard {
  x: AnimatedNumber
  y: AnimatedNumber
}

/** Of the way that a finger goes: the card resists. */
const elasticity = 0.7

const followX = (x: number) => ({
  transform: `translateX(${x * elasticity}px) rotate(${x * 0.012}deg)`,
})
const followY = (y: number) => ({ transform: `translateY(${y * elasticity}px)` })

/** The card on top of the deck, or one that is leaving it. */
export function WalkCard({ note, pulled, isLeaving = false, ...rest }: WalkCardProps) {
  const frame = useRef<HTMLDivElement>(null)
  const x = useAnimatedNumber()
  const y = useAnimatedNumber()
  useLayoutEffect(() => {
    if (!isLeaving) pulled.current = { x, y }
  }, [pulled, isLeaving, x, y])
  useDealing(frame, { ...rest, isLeaving })
  const clicks = useCardClicks(rest)

  return (
    <div
      ref={frame}
      className="walk-card-frame"
      data-walk-card={isLeaving ? 'leaving' : 'current'}
      inert={isLeaving}
      {...clicks}
    >
      <div ref={useAnimatedStyle(x, followX)} className="walk-card-pull">
        <div ref={useAnimatedStyle(y, followY)} className="walk-card-pull">
          <article className="walk-card">
            <NoteStamp note={note} />
            <CardText note={note} />
            {note.tagPaths.length > 0 && (
              <p className="walk-card-tags">
                {note.tagPaths.slice(0, 4).map((path) => (
                  <bdi key={path}>#{path}</bdi>
                ))}
              </p>
            )}
          </article>
        </div>
      </div>
    </div>
  )
}

/** Fades out at its end while there is more below. */
function CardText({ note }: { note: Note }) {
  const region = useRef<HTMLDivElement>(null)
  const [hasMore, setHasMore] = useState(false)
  useEffect(() => {
    const element = region.current
    if (!element) return
    const observer = new ResizeObserver(() => setHasMore(hasMoreBelow(element)))
    for (const part of [element, ...element.children]) observer.observe(part)
    return () => observer.disconnect()
  }, [])
  return (
    <div
      ref={region}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: in Safari, the arrow keys scroll only what has the focus
      tabIndex={0}
      className="walk-card-text"
      data-walk-scroll
      data-more={hasMore || undefined}
      data-short={isShort(note) || undefined}
      onScroll={({ currentTarget }) => setHasMore(hasMoreBelow(currentTarget))}
    >
      <div>
        <WalkArticle note={note} />
      </div>
    </div>
  )
}

const hasMoreBelow = ({ scrollHeight, clientHeight, scrollTop }: Element) =>
  scrollHeight - clientHeight - scrollTop > 2

type DealingProps = Pick<WalkCardProps, 'direction' | 'isLeaving' | 'isTaken' | 'onGone'>

/** Lets the card spring onto the deck, and away from it. */
function useDealing(
  frame: RefObject<HTMLElement | null>,
  { direction, isLeaving, isTaken, onGone }: DealingProps,
) {
  const gone = useEffectEvent(() => onGone?.())
  // biome-ignore lint/correctness/useExhaustiveDependencies: the direction counts when the card comes or goes
  useLayoutEffect(() => {
    const element = frame.current
    if (!element) return
    const side = direction * inlineSign()
    const timing = prefersReducedMotion() ? { duration: 1 } : timingOf(springs.card)
    if (!isLeaving) {
      const from = `translate(${260 * side}px, -30px) rotate(${11 * side}deg) scale(0.82)`
      element.animate([{ transform: from, opacity: 0 }, {}], timing)
      return
    }
    const to = isTaken
      ? 'translate(0px, 60vh) rotate(4deg) scale(0.7)'
      : `translate(${-300 * side}px, 55px) rotate(${-13 * side}deg) scale(0.78)`
    const leaving = element.animate([{ transform: to, opacity: 0 }], { ...timing, fill: 'forwards' })
    leaving.finished.then(() => gone()).catch(() => {})
    return () => leaving.cancel()
  }, [frame, isLeaving])
}

/** Milliseconds in which a second click can follow, which edits the note instead. */
const doubleClickTime = 190

/** These do something of their own when they are clicked. */
const controls =
  'a, button, input, label, select, textarea, summary, audio, video, canvas, [role="button"], [role="slider"], [data-walk-files]'

const isOnControl = ({ target }: MouseEvent) => target instanceof Element && target.closest(controls) !== null

/** One click reads the note, two edit it. */
function useCardClicks({ onRead, onEdit }: Pick<WalkCardProps, 'onRead' | 'onEdit'>) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const read = useEffectEvent(() => onRead?.())
  useEffect(() => () => clearTimeout(timer.current), [])
  return {
    onClick(event: MouseEvent) {
      if (isOnControl(event)) return
      clearTimeout(timer.current)
      timer.current = setTimeout(() => read(), doubleClickTime)
    },
    onDoubleClick(event: MouseEvent) {
      if (isOnControl(event)) return
      clearTimeout(timer.current)
      onEdit?.()
    },
  }
}
