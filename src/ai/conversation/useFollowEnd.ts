import {
  type RefObject,
  type TouchEvent,
  useCallback,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  type WheelEvent,
} from 'react'
import { createScrollFollower } from '../../ui/createScrollFollower.ts'
import { useReducedMotionSnapshot } from '../../ui/useReducedMotionSnapshot.ts'

/** Pixels: how far up a reader scrolls before the view lets go, and how near the end it takes hold again. */
const [letGo, takeHold] = [6, 60]

/** Milliseconds until another conversation has its height. */
const settling = 50

interface FollowEndOptions {
  area: RefObject<HTMLElement | null>
  /** What grows inside of the area. Its last element marks the end. */
  column: RefObject<HTMLElement | null>
  /** Another one begins at its end. */
  conversationKey: number | undefined
  /** The last question. A new one is followed, wherever the reader was. */
  questionId: string | undefined
}

/** Keeps the end of a conversation in view while it grows, unless the reader has scrolled away. */
export function useFollowEnd({ area, column, conversationKey, questionId }: FollowEndOptions) {
  const [isFollowing, showFollowing] = useState(true)
  // The text grows between two renders too, and must not pull back a reader who has just left.
  const holds = useRef(true)
  const [follower] = useState(() => createScrollFollower())
  const last = useRef({ scrollTop: 0, scrollHeight: 0 })
  const releasedAt = useRef(0)
  const touchedAt = useRef(0)
  const isStill = useReducedMotionSnapshot()

  const setFollowing = useCallback((isHeld: boolean) => {
    holds.current = isHeld
    showFollowing(isHeld)
  }, [])
  const follow = useEffectEvent(() => {
    if (area.current && holds.current) follower.follow(area.current, { immediate: isStill })
  })
  const release = () => {
    setFollowing(false)
    follower.cancel()
    // What the browser still reports of the last movement must not take hold again.
    releasedAt.current = performance.now()
    if (area.current) last.current.scrollTop = area.current.scrollTop
  }
  /** At once: while an answer grows, the view moves down faster than a reader gets it up. */
  const releaseUpwards = () => {
    if (holds.current && area.current && area.current.scrollTop > 0) release()
  }

  useEffect(() => () => follower.cancel(), [follower])

  useEffect(() => {
    const end = column.current?.lastElementChild
    if (!end) return
    const takeHoldAgain = ([entry]: IntersectionObserverEntry[]) => {
      if (entry?.isIntersecting && entry.time > releasedAt.current) setFollowing(true)
    }
    const watch = new IntersectionObserver(takeHoldAgain, { root: area.current, threshold: 0.1 })
    watch.observe(end)
    return () => watch.disconnect()
  }, [area, column, setFollowing])

  // The text grows inside of the column: one observer sees every cause.
  useEffect(() => {
    if (!column.current) return
    let height = column.current.offsetHeight
    const watch = new ResizeObserver(([entry]) => {
      const next = entry?.borderBoxSize[0]?.blockSize ?? 0
      if (next > height) follow()
      height = next
    })
    watch.observe(column.current)
    return () => watch.disconnect()
  }, [column])

  useEffect(() => {
    if (!questionId || !area.current) return
    setFollowing(true)
    const { scrollHeight, scrollTop, clientHeight } = area.current
    // A smooth way back from the beginning of a long answer would take a minute.
    const isFar = scrollHeight - scrollTop > 2 * clientHeight
    follower.follow(area.current, { immediate: isStill || isFar })
  }, [questionId, area, follower, isStill, setFollowing])

  // biome-ignore lint/correctness/useExhaustiveDependencies: another conversation begins at its end
  useLayoutEffect(() => {
    setFollowing(true)
    last.current = { scrollTop: 0, scrollHeight: 0 }
    const showEnd = () => area.current && follower.follow(area.current, { immediate: true })
    showEnd()
    const timer = setTimeout(showEnd, settling)
    return () => clearTimeout(timer)
  }, [conversationKey])

  function onScroll() {
    if (!area.current) return
    const { scrollTop, scrollHeight, clientHeight } = area.current
    const moved = scrollTop - last.current.scrollTop
    // When the text becomes shorter, the browser moves the view itself.
    const isReader = scrollHeight >= last.current.scrollHeight
    if (moved < -letGo && isReader) release()
    else if (moved > 0 && scrollHeight - scrollTop - clientHeight < takeHold) setFollowing(true)
    last.current = { scrollTop, scrollHeight }
  }
  const reader = {
    onScroll,
    onWheel: ({ deltaY }: WheelEvent) => deltaY < 0 && releaseUpwards(),
    onTouchStart: ({ touches }: TouchEvent) => {
      touchedAt.current = touches[0]?.clientY ?? 0
    },
    onTouchMove: ({ touches }: TouchEvent) => {
      if ((touches[0]?.clientY ?? 0) - touchedAt.current > letGo) releaseUpwards()
    },
  }
  return { isFollowing, reader, release }
}
