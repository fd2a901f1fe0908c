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
import { LoadingIcon } from '../loading/LoadingIcon.tsx'
import { type EndWatch, watchEnd } from './watchEnd.ts'
import { watchPull } from './watchPull.ts'

interface ScrollAreaHandle {
  scrollToBottom(): void
  scrollTo(offset: number): void
}

interface ScrollAreaProps {
  ref?: Ref<ScrollAreaHandle>
  style?: CSSProperties
  className?: string
  children?: ReactNode
  /** Called near the end, to load more. Omit it while nothing can load; passing it again triggers another check. */
  onBottom?: () => void
  /** Called when the list is pulled down at its top on phones. */
  onRefresh?: () => Promise<unknown>
  /** Releasing at this distance or more refreshes, in pixels. */
  pullDownThreshold?: number
  /** The furthest that the list moves down, in pixels. */
  maxPullDownDistance?: number
  /** Adds space for the header, which is fixed on phones. */
  fixMobileTopBar?: boolean
  /** The list reaches down to the corner where the companion stands, and ends above it. */
  isPage?: boolean
}

/** The scroll container of a list. Other code finds it by the class "scroll-area". */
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
  isPage = fixMobileTopBar,
}: ScrollAreaProps) {
  const area = useRef<HTMLDivElement>(null)
  const [id] = useState(() => Math.random().toString(36).slice(2))
  const isWide = useMediaQuery(wideScreen)

  const reachEnd = useEffectEvent(() => onBottom?.())
  const endWatch = useRef<EndWatch>(null)
  useEffect(() => {
    endWatch.current = area.current && watchEnd(area.current, reachEnd)
    return endWatch.current?.stop
  }, [])
  const canLoad = onBottom !== undefined
  useEffect(() => {
    if (canLoad) endWatch.current?.checkAgain()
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
      data-page-scroller={isPage || undefined}
      data-pull={pull.state}
    >
      {fixMobileTopBar && !isWide && (
        <div data-mobile-fixed-header-spacer className="h-[calc(3.25rem+env(safe-area-inset-top))]" />
      )}
      {pull.state !== 'idle' && <PullIndicator {...pull} threshold={pullDownThreshold} />}
      {children}
    </div>
  )
}

/** Shows what releasing the list will do. */
function PullIndicator({ distance, state, threshold }: PullState & { threshold: number }) {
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

interface PullState {
  /** How far the list is moved down, in pixels. */
  distance: number
  state: 'idle' | 'pulling' | 'refreshing'
}

const idle: PullState = { distance: 0, state: 'idle' }

interface PullOptions {
  /** Without it the list can't be pulled. */
  onRefresh: (() => Promise<unknown>) | undefined
  threshold: number
  maximum: number
}

function usePullToRefresh(
  area: RefObject<HTMLElement | null>,
  { onRefresh, threshold, maximum }: PullOptions,
): PullState {
  const [pull, setPull] = useState(idle)

  const onPull = useEffectEvent((distance: number) =>
    setPull(distance > 0 ? { distance: Math.min(distance, maximum), state: 'pulling' } : idle),
  )
  const onRelease = useEffectEvent(async (distance: number) => {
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
    if (area.current && isListening) return watchPull(area.current, { onPull, onRelease })
  }, [area, isListening])

  return pull
}
