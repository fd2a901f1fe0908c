import { useEffect, useEffectEvent, useState } from 'react'

/** The maximum number of characters added per step. Rendering a large part at once would block the page. */
const step = 2000

/** Milliseconds between two steps. Longer texts take longer to render, so they are updated less often. */
const intervalFor = (length: number) => Math.min(60, 16 + length / 1000)

/** Throttles a streaming text, which changes far more often than needed for reading. */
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
