import type { SlateEditor } from 'platejs'
import { useEffect, useState } from 'react'
import { prefersReducedMotion } from '../../../platform/prefersReducedMotion.ts'
import { createScrollFollower } from '../../../ui/createScrollFollower.ts'
import { scrollRegionOf } from '../../surface/scrollRegion.ts'
import { lastWaitingBlock } from '../answer/waitingAnswer.ts'

/** Pixels: how far up a reader scrolls before the view lets go, how near the end it takes hold again, and the room below. */
const [letGo, takeHold, room] = [4, 60, 32]

/** Keeps the end of an answer in view while it is written into the note, unless the reader scrolls away. */
export function useAiStreamScroll(editor: SlateEditor) {
  const [scroll] = useState(() => createStreamScroll(editor))
  useEffect(() => scroll.end, [scroll])
  return scroll
}

function createStreamScroll(editor: SlateEditor) {
  const follower = createScrollFollower()
  let watching: AbortController | undefined
  let region: HTMLElement | null | undefined
  let isFollowing = true
  let last = { scrollTop: 0, scrollHeight: 0 }

  const release = () => {
    isFollowing = false
    follower.cancel()
  }
  const handleScroll = () => {
    if (!region) return
    const { scrollTop, scrollHeight, clientHeight } = region
    // When the text becomes shorter, the browser moves the view itself.
    const isReader = scrollHeight >= last.scrollHeight
    if (isReader && scrollTop < last.scrollTop - letGo) release()
    else if (scrollTop > last.scrollTop && scrollHeight - scrollTop - clientHeight < takeHold) {
      isFollowing = true
    }
    last = { scrollTop, scrollHeight }
  }

  const showEnd = () => {
    if (!region || !isFollowing || watching?.signal.aborted) return
    follower.follow(region, {
      immediate: prefersReducedMotion(),
      targetScrollTop: (element) => {
        const block = lastWaitingBlock(editor)
        const end = block && editor.api.toDOMNode(block)?.getBoundingClientRect().bottom
        const limit = visibleEnd(element) - room
        return element.scrollTop + Math.max(0, (end ?? limit) - limit)
      },
    })
  }

  return {
    begin() {
      watching?.abort()
      watching = new AbortController()
      isFollowing = true
      region = scrollRegionOf(editor)
      last = { scrollTop: region?.scrollTop ?? 0, scrollHeight: region?.scrollHeight ?? 0 }
      const options = { signal: watching.signal, passive: true }
      region?.addEventListener('wheel', ({ deltaY }) => deltaY < 0 && release(), options)
      region?.addEventListener('scroll', handleScroll, options)
    },
    follow() {
      // The page has what was just written only after the next render.
      requestAnimationFrame(showEnd)
    },
    end() {
      watching?.abort()
      follower.cancel()
    },
  }
}

/** The buttons to accept an answer stand over the end of the text where there is no room beside it. */
function visibleEnd(region: HTMLElement): number {
  const { top, bottom } = region.getBoundingClientRect()
  const buttons = document.querySelector('[data-ai-result-toolbar]')?.getBoundingClientRect()
  return buttons && buttons.top > top ? Math.min(buttons.top, bottom) : bottom
}
