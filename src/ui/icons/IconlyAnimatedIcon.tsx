import { type MouseEvent, type MouseEventHandler, type ReactNode, useEffect, useRef, useState } from 'react'
import { IconPlayer, type IconState } from './IconPlayer.ts'
import { type IconLook, iconStyle } from './iconStyle.ts'
import { useIconAnimations } from './useIconAnimations.ts'
import { inert, useIconTriggers } from './useIconTriggers.ts'
import { useReducedMotionSnapshot } from './useReducedMotionSnapshot.ts'

export interface AnimatedIconProps extends IconLook {
  /** An animation's name, such as "quenzo", "ai/write" or "actions/upload". */
  name: string
  sourceIcon?: string
  /** Plays when it becomes true: a navigation entry becomes the current one. */
  active?: boolean
  /** Degrees. */
  rotation?: number
  /** Stands in while the animation loads, and when it can't. */
  fallback?: ReactNode
  playOnInteraction?: boolean
  trigger?: 'click' | 'hover'
  loop?: boolean
  /** Each new value above 0 plays once. */
  playSignal?: number
  onClick?: MouseEventHandler<HTMLSpanElement>
}

/** Their fallbacks show something else, which must not flash up before the drawing. */
const unlikeTheirFallbacks = new Set(['dark', 'companion'])

export function IconlyAnimatedIcon({
  name,
  sourceIcon,
  active = false,
  rotation = 0,
  fallback,
  playOnInteraction = true,
  trigger = 'click',
  loop = false,
  playSignal = 0,
  onClick,
  ...look
}: AnimatedIconProps) {
  const icon = useRef<HTMLSpanElement>(null)
  const canvas = useRef<HTMLSpanElement>(null)
  const player = useRef<IconPlayer>(null)
  const [state, setState] = useState<IconState>('loading')
  const [isEnabled] = useIconAnimations()
  const isStill = useReducedMotionSnapshot() || !isEnabled
  const hasStandIn = Boolean(fallback) && !unlikeTheirFallbacks.has(name)
  const play = () => player.current?.play()

  useEffect(() => {
    if (!canvas.current) return
    setState('loading')
    const created = new IconPlayer({
      canvas: canvas.current,
      name,
      loop,
      isStill,
      hasStandIn,
      changed: setState,
    })
    player.current = created
    return () => created.dispose()
  }, [name, loop, isStill, hasStandIn])

  const playsOnOwnClick = Boolean(onClick) && trigger === 'click'
  useIconTriggers({
    icon,
    trigger: playOnInteraction && !playsOnOwnClick ? trigger : 'none',
    isControl: Boolean(onClick),
    active,
    playSignal,
    playOnInteraction,
    play,
  })

  const press = (event: MouseEvent<HTMLSpanElement>) => {
    if (playsOnOwnClick && playOnInteraction && !event.currentTarget.closest(inert)) play()
    onClick?.(event)
  }

  return (
    <span
      ref={icon}
      aria-hidden="true"
      className={`iconly-icon ${look.className ?? ''}`.trimEnd()}
      data-iconly-animation={name}
      data-iconly-animation-state={state}
      data-iconly-has-fallback={Boolean(fallback) || undefined}
      data-iconly-navigation-icon={sourceIcon?.startsWith('navigation:') ? name : undefined}
      data-source-icon={sourceIcon}
      style={iconStyle(look, rotation)}
      onClick={onClick && press}
    >
      {fallback && (hasStandIn || state === 'error') && (
        <span className="iconly-icon-fallback">{fallback}</span>
      )}
      <span ref={canvas} className="iconly-icon-canvas" />
    </span>
  )
}
