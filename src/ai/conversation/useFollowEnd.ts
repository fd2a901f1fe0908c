import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { createScrollFollower } from '../../ui/createScrollFollower.ts'
import { useReducedMotionSnapshot } from '../../ui/useReducedMotionSnapshot.ts'

/** Pixels: how far up a reader scrolls before the view lets go, and how near the end it takes hold again. */
const [letGo, takeHold] = [6, 60]

/** Milliseconds until another conversation has its height. */
const settling = 50

interface FollowEndOptions {
  area: RefObject<HTMLElement | null>
  end: RefObject<HTMLElement | null>
  conversationId: string
  messageCount: number
}

/** Keeps the end of a conversation in view while it grows, unless the reader has scrolled away. */
export function useFollowEnd({ area, end, conversationId, messageCount }: FollowEndOptions) {
  const [isFollowing, setFollowing] = useState(true)
  const [follower] = useState(() => createScrollFollower())
  const last = useRef({ scrollTop: 0, scrollHeight: 0 })
  const isStill = useReducedMotionSnapshot()

  const follow = useEffectEvent((immediate = false) => {
    if (area.current && isFollowing) follower.follow(area.current, { immediate: immediate || isStill })
  })
  const release = () => {
    setFollowing(false)
    follower.cancel()
  }

  useEffect(() => () => follower.cancel(), [follower])

  useEffect(() => {
    if (!end.current || !area.current) return
    const watch = new IntersectionObserver(([entry]) => entry?.isIntersecting && setFollowing(true), {
      root: area.current,
      threshold: 0.1,
    })
    watch.observe(end.current)
    return () => watch.disconnect()
  }, [area, end])

  // The text grows inside of the column: one observer sees every cause.
  useEffect(() => {
    const column = end.current?.parentElement
    if (!column) return
    let height = column.offsetHeight
    const watch = new ResizeObserver(() => {
      if (column.offsetHeight > height) follow()
      height = column.offsetHeight
    })
    watch.observe(column)
    return () => watch.disconnect()
  }, [end])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a sent message is followed
  useEffect(() => follow(), [messageCount])

  // biome-ignore lint/correctness/useExhaustiveDependencies: another conversation begins at its end
  useEffect(() => {
    setFollowing(true)
    last.current = { scrollTop: 0, scrollHeight: 0 }
    const timer = setTimeout(() => follow(true), settling)
    return () => clearTimeout(timer)
  }, [conversationId])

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
