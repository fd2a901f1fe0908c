import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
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
  messageCount: number
}

/** Keeps the end of a conversation in view while it grows, unless the reader has scrolled away. */
export function useFollowEnd({ area, column, conversationKey, messageCount }: FollowEndOptions) {
  const [isFollowing, setFollowing] = useState(true)
  const [follower] = useState(() => createScrollFollower())
  const last = useRef({ scrollTop: 0, scrollHeight: 0 })
  const isStill = useReducedMotionSnapshot()

  const follow = useEffectEvent(() => {
    if (area.current && isFollowing) follower.follow(area.current, { immediate: isStill })
  })
  const release = () => {
    setFollowing(false)
    follower.cancel()
  }

  useEffect(() => () => follower.cancel(), [follower])

  useEffect(() => {
    const end = column.current?.lastElementChild
    if (!end) return
    const watch = new IntersectionObserver(([entry]) => entry?.isIntersecting && setFollowing(true), {
      root: area.current,
      threshold: 0.1,
    })
    watch.observe(end)
    return () => watch.disconnect()
  }, [area, column])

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

  // biome-ignore lint/correctness/useExhaustiveDependencies: a sent message is followed
  useEffect(() => follow(), [messageCount])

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
  return { isFollowing, onScroll, release }
}
