import { useEffect, useEffectEvent, useState } from 'react'

/** Characters that are drawn in one step: all that a slow connection delivers at once would block the page. */
const step = 2000

/** Milliseconds between two steps: a long text takes longer to draw, so it is drawn less often. */
const intervalFor = (length: number) => Math.min(60, 16 + length / 1000)

/** A growing text as it is shown. Parts arrive far more often than anybody could read them. */
export function useShownText(text: string): string {
  const [shown, setShown] = useState(text)
  const isBehind = shown !== text
  const showMore = useEffectEvent(() => setShown(text.slice(0, shown.length + step)))
  useEffect(() => {
    if (!isBehind) return
    const timer = setTimeout(showMore, intervalFor(shown.length))
    return () => clearTimeout(timer)
  }, [isBehind, shown])
  return shown
}
