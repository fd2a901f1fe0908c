import { useEffect, useEffectEvent, useState } from 'react'

/** Milliseconds between two pictures of a text: a long one takes longer to draw, so it is drawn less often. */
const intervalFor = (length: number) => Math.min(400, 16 + length / 400)

/** A growing text as it is shown. Parts arrive far more often than anybody could read them. */
export function useShownText(text: string, isGrowing: boolean): string {
  const [shown, setShown] = useState(text)
  const showNewest = useEffectEvent(() => setShown(text))
  const isBehind = isGrowing && shown !== text
  useEffect(() => {
    if (!isBehind) return
    let frame = 0
    const timer = setTimeout(() => {
      frame = requestAnimationFrame(showNewest)
    }, intervalFor(shown.length))
    return () => {
      clearTimeout(timer)
      cancelAnimationFrame(frame)
    }
  }, [isBehind, shown])
  return isGrowing ? shown : text
}
