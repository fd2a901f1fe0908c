import { type RefObject, useCallback, useEffect, useEffectEvent, useState } from 'react'
import { scrollerOf } from '../slots/useFieldView.ts'

/**
 * The topmost of the groups that lie in a band near the top of the list: what people are reading; none until the browser
 * has said so. `watch` is the ref of each section that is on the page.
 */
export function useActiveGroup(field: RefObject<HTMLElement | null>, groups: readonly { key: string }[]) {
  const [chosen, setChosen] = useState<{ among: typeof groups; key?: string }>()
  const [observer, setObserver] = useState<IntersectionObserver>()
  const choose = (key?: string) => setChosen({ among: groups, key })
  const reached = useEffectEvent(choose)

  useEffect(() => {
    const inBand = new Set<Element>()
    const topOf = (section: Element) => section.getBoundingClientRect().top
    const sections = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          if (isIntersecting) inBand.add(target)
          else inBand.delete(target)
        }
        const [topmost] = [...inBand].sort((a, b) => topOf(a) - topOf(b))
        if (topmost instanceof HTMLElement) reached(topmost.dataset.timelineKey)
      },
      { root: field.current && scrollerOf(field.current), rootMargin: '-8% 0px -72% 0px' },
    )
    setObserver(sections)
    return () => sections.disconnect()
  }, [field])

  // biome-ignore lint/correctness/useExhaustiveDependencies: other groups are watched anew, which reports where they are
  const watch = useCallback(
    (section: HTMLElement) => {
      observer?.observe(section)
      return () => observer?.unobserve(section)
    },
    [observer, groups],
  )
  return { active: chosen?.among === groups ? chosen.key : undefined, choose, watch }
}
