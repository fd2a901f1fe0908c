import { type RefObject, useCallback, useEffect, useState } from 'react'

export const sectionId = (key: string) => `timeline-group-${key}`

/** The topmost of the groups that lie in a band near the top of the list: what people are reading. */
export function useActiveGroup(rail: RefObject<HTMLElement | null>, keys: readonly string[]) {
  const [active, setActive] = useState({ keys, key: keys[0] })
  if (active.keys !== keys) setActive({ keys, key: keys[0] })

  useEffect(() => {
    const observer = new IntersectionObserver(
      (entries) => {
        const [topmost] = entries
          .filter(({ isIntersecting }) => isIntersecting)
          .sort((a, b) => a.boundingClientRect.top - b.boundingClientRect.top)
        if (topmost?.target instanceof HTMLElement) {
          setActive({ keys, key: topmost.target.dataset.timelineKey })
        }
      },
      { root: rail.current?.closest('.scroll-area') ?? null, rootMargin: '-8% 0px -72% 0px' },
    )
    for (const key of keys) {
      const section = document.getElementById(sectionId(key))
      if (section) observer.observe(section)
    }
    return () => observer.disconnect()
  }, [rail, keys])

  const choose = useCallback((key: string) => setActive({ keys, key }), [keys])
  return [active.key, choose] as const
}
