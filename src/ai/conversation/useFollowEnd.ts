import {
  type KeyboardEvent,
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

/** Scrolling up by the first distance stops following. Within the second one of the end, it starts again. In pixels. */
const [letGo, takeHold] = [6, 60]

const keysUpwards = ['ArrowUp', 'PageUp', 'Home']

/** The time until a newly opened conversation has its height, in milliseconds. */
const settling = 50

interface FollowEndOptions {
  area: RefObject<HTMLElement | null>
  /** The growing content of the area. Its last element marks the end. */
  column: RefObject<HTMLElement | null>
  /** A new key scrolls to the end. */
  conversationKey: number | undefined
  /**
   * Another value for each question, and for each time that it is asked again: then the view scrolls to the end from any
   * position. None without a question.
   */
  asked: unknown
  /** Whether the last question was asked here. Those of other devices leave readers where they are. */
  isOwnQuestion: boolean
}

/** Keeps the end of a conversation in view while it grows, unless the reader has scrolled away. */
export function useFollowEnd({ area, column, conversationKey, asked, isOwnQuestion }: FollowEndOptions) {
  const [isFollowing, showFollowing] = useState(true)
  // A ref, because the text also grows between renders and must not scroll back a user who has just scrolled up.
  const holds = useRef(true)
  const [follower] = useState(() => createScrollFollower())
  const lastTop = useRef(0)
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
    // Late scroll events of the last movement must not start following again.
    releasedAt.current = performance.now()
    if (area.current) lastTop.current = area.current.scrollTop
  }
  /** Stops following immediately: otherwise the view scrolls down faster than the user can scroll up. */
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

  // Observes the column, which covers all causes of growth.
  useEffect(() => {
    if (!column.current) return
    let height = column.current.offsetHeight
    const watch = new ResizeObserver(([entry]) => {
      const next = entry?.borderBoxSize[0]?.blockSize ?? 0
      if (next > height) follow()
      height = next
      // Where content has shrunk, the browser has scrolled up, not the reader.
      if (area.current) lastTop.current = area.current.scrollTop
    })
    watch.observe(column.current)
    return () => watch.disconnect()
  }, [area, column])

  const showQuestion = useEffectEvent(() => {
    if (!isOwnQuestion || !area.current) return
    setFollowing(true)
    const { scrollHeight, scrollTop, clientHeight } = area.current
    // Smooth scrolling through a long answer would take a minute.
    const isFar = scrollHeight - scrollTop > 2 * clientHeight
    follower.follow(area.current, { immediate: isStill || isFar })
  })
  useEffect(() => {
    if (asked !== undefined) showQuestion()
  }, [asked])

  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when another conversation is opened
  useLayoutEffect(() => {
    setFollowing(true)
    lastTop.current = 0
    const showEnd = () => area.current && follower.follow(area.current, { immediate: true })
    showEnd()
    const timer = setTimeout(showEnd, settling)
    return () => clearTimeout(timer)
  }, [conversationKey])

  function onScroll() {
    if (!area.current) return
    const { scrollTop, scrollHeight, clientHeight } = area.current
    const moved = scrollTop - lastTop.current
    const below = scrollHeight - scrollTop - clientHeight
    // At the very end the browser has scrolled up, not the reader: the indicator has gone before the first words show.
    if (moved < -letGo && below > 1) release()
    else if (moved > 0 && below < takeHold) setFollowing(true)
    lastTop.current = scrollTop
  }
  const reader = {
    onScroll,
    onWheel: ({ deltaY }: WheelEvent) => deltaY < 0 && releaseUpwards(),
    onKeyDown: ({ key, target }: KeyboardEvent) => {
      // In a popover that an answer has opened, they scroll that.
      const isHere = target instanceof Node && area.current?.contains(target)
      if (isHere && keysUpwards.includes(key)) releaseUpwards()
    },
    onTouchStart: ({ touches }: TouchEvent) => {
      touchedAt.current = touches[0]?.clientY ?? 0
    },
    onTouchMove: ({ touches }: TouchEvent) => {
      if ((touches[0]?.clientY ?? 0) - touchedAt.current > letGo) releaseUpwards()
    },
  }
  return { isFollowing, reader, release }
}
