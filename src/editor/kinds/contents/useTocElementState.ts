import type { Path, SlateEditor } from 'platejs'
import { useEffect, useState } from 'react'
import { unfold } from '../../document/toggles.ts'
import { showSelection } from '../../surface/caret/syncSelection.ts'
import { keepInView } from '../../surface/keepInView.ts'
import { scrollerOf } from '../../tools/blocks/blockElements.ts'
import { type Heading, useHeadings } from './headings.ts'

/** The room above a heading that was jumped to, for the toolbar that floats there. */
const topOffset = 80
const flashTime = 1600

/** The headings of the note, the one in view, and the way to each. */
export function useTocElementState(editor: SlateEditor) {
  const headingList = useHeadings(editor)
  const { activeContentId, onContentScroll } = useContentScroll(editor, headingList)
  return { headingList, activeContentId, onContentScroll }
}

export function useContentScroll(editor: SlateEditor, headings: Heading[]) {
  const activeId = useHeadingObserver(editor, headings)
  const [clickedId, setClickedId] = useState<string>()
  // A click counts until the scrolling brings another heading into view.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the heading in view changes
  useEffect(() => setClickedId(undefined), [activeId])
  const onContentScroll = ({ id, path, behavior = 'instant' }: ContentScroll) => {
    const find = () => {
      const node = editor.api.node(path)?.[0]
      return node && editor.api.toDOMNode(node)
    }
    const element = find()
    if (!element) return
    setClickedId(id)
    unfold(editor, path)
    element.style.scrollMarginTop = `${topOffset}px`
    // The next words belong here. Who only reads keeps the selected ones, and on a phone the room for the keyboard.
    if (editor.api.isFocused()) {
      editor.tf.select(editor.api.end(path))
      showSelection(editor)
    }
    // Safari doesn't tell when it has scrolled before version 26.2.
    if (behavior === 'smooth' && 'onscrollend' in window) {
      element.scrollIntoView({ behavior, block: 'start' })
      // Blocks on the way only had an estimated height.
      const scroller = scrollerOf(element)
      const target = scroller === document.scrollingElement ? document : scroller
      target.addEventListener('scrollend', () => keepInView(find, 'start'), {
        once: true,
        signal: untilNextAction(),
      })
    } else keepInView(find, 'start')
    element.dataset.navigated = ''
    setTimeout(() => delete element.dataset.navigated, flashTime)
  }
  return { activeContentId: clickedId ?? activeId, onContentScroll }
}

/** Where nothing has to scroll, the next `scrollend` is that of people who scroll away. */
function untilNextAction(): AbortSignal {
  const controller = new AbortController()
  const { signal } = controller
  for (const action of ['wheel', 'touchstart', 'pointerdown', 'keydown'])
    window.addEventListener(action, () => controller.abort(), { capture: true, signal })
  return signal
}

interface ContentScroll {
  id: string
  path: Path
  behavior?: 'instant' | 'smooth'
}

/** Returns the id of the first heading in view, or of the last one that was. */
export function useHeadingObserver(editor: SlateEditor, headings: Heading[]): string | undefined {
  const [activeId, setActiveId] = useState<string>()
  useEffect(() => {
    const surface = editor.api.toDOMNode(editor)
    if (!surface || headings.length === 0) return
    const scroller = scrollerOf(surface)
    const visible = new Set<string>()
    const observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          const id = target instanceof HTMLElement ? (target.dataset.blockId ?? '') : ''
          if (isIntersecting) visible.add(id)
          else visible.delete(id)
        }
        const first = headings.find(({ id }) => visible.has(id))
        if (first) setActiveId(first.id)
      },
      { root: scroller === document.scrollingElement ? null : scroller },
    )
    for (const { path } of headings) {
      const node = editor.api.node(path)?.[0]
      const element = node && editor.api.toDOMNode(node)
      if (element) observer.observe(element)
    }
    return () => observer.disconnect()
  }, [editor, headings])
  return activeId
}
