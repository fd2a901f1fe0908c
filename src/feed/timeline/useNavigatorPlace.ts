import { type RefObject, useLayoutEffect, useState } from 'react'

/** The free margin beside the notes that the strip needs, in pixels. */
const room = 54

/** Whether the strip stands beside the notes or over their edge. */
export function useNavigatorPlace(cards: RefObject<HTMLElement | null>, isShown: boolean) {
  const [place, setPlace] = useState<'inside' | 'outside'>('inside')
  useLayoutEffect(() => {
    const element = cards.current?.closest('.feed-content')
    const area = element?.closest('.scroll-area')
    if (!isShown || !element || !area) return setPlace('inside')
    const measure = () => {
      const free = area.getBoundingClientRect().right - element.getBoundingClientRect().right
      setPlace(free >= room ? 'outside' : 'inside')
    }
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(element)
    sizes.observe(area)
    return () => sizes.disconnect()
  }, [cards, isShown])
  return place
}
