import { autorun } from 'mobx'
import { useEffect, useEffectEvent, useState } from 'react'
import type { AnswerRecord } from '../../stores/ai/AnswerRecord.ts'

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

/** The text of a running answer. Read by an observer, each word would hold up a page that people open meanwhile. */
export function useRunningText(answer: AnswerRecord | undefined): string {
  const [text, setText] = useState(() => answer?.content ?? '')
  useEffect(() => answer && autorun(() => setText(answer.content)), [answer])
  return text
}
