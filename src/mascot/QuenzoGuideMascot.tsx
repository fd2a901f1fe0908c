import './mascot.css'
import { useEffect, useId, useLayoutEffect, useRef, useState } from 'react'
import { useMediaQuery } from '../platform/useMediaQuery.ts'
import { MascotCanvas } from './drawing/MascotCanvas.tsx'
import { paintFrame } from './drawing/paintFrame.ts'
import type { LookTarget } from './motion/looks.ts'
import { MascotPlayer } from './playback/MascotPlayer.ts'
import type { MascotAnimation } from './playback/mascotAnimations.ts'
import { useFrames } from './useFrames.ts'
import { usePointerDirection } from './usePointerDirection.ts'

export interface QuenzoGuideMascotProps {
  animation?: MascotAnimation
  /** Another value plays the animation again. */
  playKey?: string | number
  /** Makes a face now and then while it rests. */
  ambient?: boolean
  /** The eyes follow the mouse while it rests. */
  followPointer?: boolean
  /** How much the eyes wander while they follow, from 0 to 1. */
  pointerWander?: number
  /** Looks there, and not at the pointer. */
  fixedLook?: LookTarget
  /** Where it stands: in its container, or fixed over the page, in the middle or small in the corner. */
  placement?: 'welcome' | 'compact' | 'embedded'
}

/** The figure that greets people, shows them round and stands for the assistant. */
export function QuenzoGuideMascot({
  animation = 'idle',
  playKey,
  ambient = false,
  followPointer = false,
  pointerWander = 0,
  fixedLook,
  placement = 'embedded',
}: QuenzoGuideMascotProps) {
  const id = useId().replaceAll(':', '')
  const drawing = useRef<SVGSVGElement>(null)
  const bounce = useRef<Animation>(undefined)
  const [player] = useState(
    () => new MascotPlayer(() => (bounce.current = drawing.current?.animate(bounces, bounceTiming))),
  )
  const isStill = useMediaQuery('(prefers-reduced-motion: reduce)')
  const pointerDirection = usePointerDirection(drawing, followPointer && !fixedLook && !isStill)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another `playKey` plays the same animation again
  useLayoutEffect(() => {
    if (!drawing.current) return
    if (isStill) {
      paintFrame(drawing.current, player.showStill(animation))
      return
    }
    player.start(animation, ambient)
    paintFrame(drawing.current, player.advance(0))
    return () => bounce.current?.cancel()
  }, [player, animation, playKey, ambient, isStill])

  const { nx, ny } = fixedLook ?? {}
  useEffect(() => {
    if (!isStill) player.look(nx === undefined || ny === undefined ? undefined : { nx, ny })
  }, [player, nx, ny, isStill])

  useFrames(drawing, !isStill, `${animation} ${playKey}`, (seconds, isAlone) => {
    const frame = player.advance(seconds, pointerDirection(), pointerWander)
    if (drawing.current) paintFrame(drawing.current, frame)
    return player.pause(isAlone)
  })

  return (
    // "is-welcome" can mean the animation too, so the placement has an attribute of its own for its styles.
    <div
      className={`quenzo-guide-mascot is-${placement} is-${animation}`}
      data-placement={placement}
      aria-hidden
    >
      <MascotCanvas id={id} ref={drawing} />
    </div>
  )
}

const bounces: Keyframe[] = [
  { offset: 0, transform: 'translateY(0) rotate(0deg) scale(1)' },
  { offset: 0.22, transform: 'translateY(-10%) rotate(-3deg) scale(1.03, .97)' },
  { offset: 0.42, transform: 'translateY(0) rotate(2deg) scale(.96, 1.04)' },
  { offset: 0.64, transform: 'translateY(-6%) rotate(3deg) scale(1.02, .98)' },
  { offset: 1, transform: 'translateY(0) rotate(0deg) scale(1)' },
]
const bounceTiming = { duration: 1100, easing: 'cubic-bezier(0.77, 0, 0.175, 1)' }
