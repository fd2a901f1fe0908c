import {
  type MouseEvent,
  type MouseEventHandler,
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { useReducedMotionSnapshot } from '../useReducedMotionSnapshot.ts'
import { IconPlayer, type IconState } from './IconPlayer.ts'
import { type IconLook, iconStyle } from './iconStyle.ts'

export interface AnimatedIconProps extends IconLook {
  /** The name of an animation, such as "quenzo", "ai/write" or "actions/upload". */
  name: string
  sourceIcon?: string
  /** Plays when it changes to true, as when a navigation entry becomes the current one. */
  active?: boolean
  /** Degrees. */
  rotation?: number
  /** Shown until the animation has loaded, or if it fails. */
  fallback?: ReactNode
  playOnInteraction?: boolean
  trigger?: 'click' | 'hover'
  loop?: boolean
  /** Each new value above 0 plays once. */
  playSignal?: number
  onClick?: MouseEventHandler<HTMLSpanElement>
}

/** Their fallbacks look different, and must not flash before the animation. */
const differentFromFallback = new Set(['dark', 'companion', 'refresh'])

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
  const showsFallback = Boolean(fallback) && !differentFromFallback.has(name)
  const play = () => player.current?.play()

  useEffect(() => {
    if (!canvas.current) return
    setState('loading')
    const created = new IconPlayer({
      canvas: canvas.current,
      name,
      loop,
      isStill,
      hasFallback: showsFallback,
      onStateChange: setState,
    })
    player.current = created
    return () => created.dispose()
  }, [name, loop, isStill, showsFallback])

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
    if (playsOnOwnClick && playOnInteraction && !event.currentTarget.closest(disabled)) play()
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
      <span ref={canvas} className="iconly-icon-canvas" />
      {fallback && (showsFallback || state === 'error') && (
        <span className="iconly-icon-fallback">{fallback}</span>
      )}
    </span>
  )
}

const key = 'quenzo:icon-animations'
const changed = 'quenzo:icon-animations-change'

/** The setting for this page, if storing it failed. */
let unstored: boolean | undefined

function setEnabled(enabled: boolean) {
  unstored = deviceStorage.set(key, enabled ? 'on' : 'off') ? undefined : enabled
  window.dispatchEvent(new Event(changed))
}

function subscribe(listener: () => void) {
  window.addEventListener(changed, listener)
  // Fired by changes in other windows.
  window.addEventListener('storage', listener)
  return () => {
    window.removeEventListener(changed, listener)
    window.removeEventListener('storage', listener)
  }
}

const isEnabled = () => unstored ?? deviceStorage.get(key) !== 'off'

/** The device setting for icon animations. */
export function useIconAnimations(): [enabled: boolean, setEnabled: (enabled: boolean) => void] {
  return [useSyncExternalStore(subscribe, isEnabled, () => true), setEnabled]
}

/** Elements whose clicks and hovers play the icon inside. */
const controls = 'button, a, [role="button"], [role^="menuitem"], [role="tab"]'

const disabled = ':disabled, [aria-disabled="true"], [data-loading="true"]'

function useChange<Value>(value: Value, onChange: () => void) {
  const previous = useRef(value)
  const changed = useEffectEvent(onChange)
  useEffect(() => {
    if (previous.current === value) return
    previous.current = value
    changed()
  }, [value])
}

interface IconTriggers {
  icon: RefObject<HTMLElement | null>
  /** The event of the surrounding control that plays the icon. */
  trigger: 'click' | 'hover' | 'none'
  /** The icon is clickable itself if it has no surrounding control. */
  isControl: boolean
  active: boolean
  playSignal: number
  playOnInteraction: boolean
  play: () => void
}

function useIconTriggers(triggers: IconTriggers) {
  const { icon, trigger, isControl, active, playSignal, playOnInteraction } = triggers
  const play = useEffectEvent(triggers.play)

  useEffect(() => {
    const control = icon.current?.closest(controls) ?? (isControl ? icon.current : null)
    if (trigger === 'none' || !control) return
    const controller = new AbortController()
    const playIfEnabled = () => {
      if (!control.matches(disabled)) play()
    }
    for (const event of trigger === 'hover' ? ['mouseenter', 'focus'] : ['click']) {
      control.addEventListener(event, playIfEnabled, { signal: controller.signal })
    }
    return () => controller.abort()
  }, [icon, trigger, isControl])

  useChange(playSignal, () => {
    if (playSignal > 0) play()
  })
  useChange(active, () => {
    if (active && playOnInteraction) play()
  })
}
