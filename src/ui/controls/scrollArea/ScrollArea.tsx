import {
  type CSSProperties,
  type ReactNode,
  type Ref,
  type RefObject,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Icon } from '../../icons/Icon.tsx'
import { classes } from '../classes.ts'
import { LoadingIcon } from '../LoadingIcon.tsx'
import { type EndWatch, watchEnd } from './watchEnd.ts'
import { watchPull } from './watchPull.ts'

export interface ScrollAreaHandle {
  scrollToBottom(): void
  scrollTo(offset: number): void
}

interface ScrollAreaProps {
  ref?: Ref<ScrollAreaHandle>
  style?: CSSProperties
  className?: string
  children?: ReactNode
  /** Called near the end, to load more. Who can't load now leaves it out, and is asked when it is given again. */
  onBottom?: () => void
  /** On phones, pulling the list down at its top calls this. */
  onRefresh?: () => Promise<unknown>
  /** Pixels from which on letting go refreshes. */
  pullDownThreshold?: number
  /** The furthest that the list moves down. */
  maxPullDownDistance?: number
  /** Begins below the header, which floats over the page on phones. */
  fixMobileTopBar?: boolean
}

/**
 * Where lists scroll. Others find a list's scrolling element by the class "scroll-area".
 */
export function ScrollArea({
  ref,
  style,
  className,
  children,
  onBottom,
  onRefresh,
  pullDownThreshold = 60,
  maxPullDownDistance = 100,
  fixMobileTopBar = false,
}: ScrollAreaProps) {
  const area = useRef<HTMLDivElement>(null)
  const [id] = useState(() => Math.random().toString(36).slice(2))
  const isWide = useMediaQuery(wideScreen)

  const reached = useEffectEvent(() => onBottom?.())
  const end = useRef<EndWatch>(null)
  useEffect(() => {
    end.current = area.current && watchEnd(area.current, reached)
    return end.current?.stop
  }, [])
  const canLoad = onBottom !== undefined
  useEffect(() => {
    if (canLoad) end.current?.lookAgain()
  }, [canLoad])

  const pull = usePullToRefresh(area, {
    onRefresh: isWide ? undefined : onRefresh,
    threshold: pullDownThreshold,
    maximum: maxPullDownDistance,
  })

  useImperativeHandle(ref, () => {
    const scrollTo = (offset: number) => {
      if (area.current) area.current.scrollTop = offset
    }
    return { scrollTo, scrollToBottom: () => scrollTo(area.current?.scrollHeight ?? 0) }
  }, [])

  return (
    <div
      ref={area}
      className={classes('scroll-area', className)}
      style={pull.distance > 0 ? { ...style, paddingTop: pull.distance } : style}
      data-scroll-area-id={id}
      data-pull={pull.state}
    >
      {pull.state !== 'idle' && <PullIndicator {...pull} threshold={pullDownThreshold} />}
      {fixMobileTopBar && !isWide && (
        <div data-mobile-fixed-header-spacer className="h-[calc(3.25rem+env(safe-area-inset-top))]" />
      )}
      {children}
    </div>
  )
}

/** The band above a list that is being pulled down: what letting go will do. */
function PullIndicator({ distance, state, threshold }: Pull & { threshold: number }) {
  const { t } = useTranslation()
  const progress = Math.min(distance / threshold, 1)
  const isRefreshing = state === 'refreshing'
  const ready = progress === 1 ? 'common.releaseToRefresh' : 'common.pullToRefresh'
  return (
    <div
      role="status"
      className="scroll-area-pull"
      data-ready={progress === 1 || undefined}
      style={{ height: distance, marginTop: -distance, opacity: Math.max(progress * 0.8, 0.3) }}
    >
      {isRefreshing ? (
        <LoadingIcon size={16} />
      ) : (
        <span style={{ opacity: progress, rotate: `${progress * 180}deg` }}>
          <Icon icon="tabler:arrow-up" width={16} />
        </span>
      )}
      <span style={{ opacity: Math.max(progress, 0.6) }}>
        {t(isRefreshing ? 'common.refreshing' : ready)}
      </span>
    </div>
  )
}

interface Pull {
  /** Pixels that the list is moved down. */
  distance: number
  state: 'idle' | 'pulling' | 'refreshing'
}

const idle: Pull = { distance: 0, state: 'idle' }

interface PullOptions {
  /** Without it there is nothing to pull. */
  onRefresh: (() => Promise<unknown>) | undefined
  /** Pixels from which on letting go refreshes. */
  threshold: number
  /** The greatest distance. */
  maximum: number
}

/** Lets people pull a list down at its top to load it anew. */
function usePullToRefresh(
  area: RefObject<HTMLElement | null>,
  { onRefresh, threshold, maximum }: PullOptions,
): Pull {
  const [pull, setPull] = useState(idle)

  const pulled = useEffectEvent((distance: number) =>
    setPull(distance > 0 ? { distance: Math.min(distance, maximum), state: 'pulling' } : idle),
  )
  const released = useEffectEvent(async (distance: number) => {
    if (distance >= threshold) {
      setPull({ distance: Math.min(distance, maximum), state: 'refreshing' })
      try {
        await onRefresh?.()
      } catch (error) {
        console.error('Refresh failed:', error)
      }
    }
    setPull(idle)
  })

  const isListening = onRefresh !== undefined && pull.state !== 'refreshing'
  useEffect(() => {
    if (area.current && isListening) return watchPull(area.current, { pulled, released })
  }, [area, isListening])

  return pull
}
