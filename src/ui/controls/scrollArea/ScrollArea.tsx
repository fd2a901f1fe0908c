import {
  type CSSProperties,
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { classes } from '../classes.ts'
import { PullIndicator } from './PullIndicator.tsx'
import { usePullToRefresh } from './usePullToRefresh.ts'
import { type EndWatch, watchEnd } from './watchEnd.ts'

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
