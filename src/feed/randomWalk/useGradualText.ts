import { useEffect, useState } from 'react'
import { mayHoldFormula } from '../../markdown/math/loadMathPlugins.ts'
import { renderNote } from '../../markdown/renderNote.tsx'
import { idleTime } from '../../platform/idleTime.ts'
import { whenCalm } from './whenCalm.ts'

/** Characters that are read and rendered within a frame or two. */
const beginningLength = 3000

const isLongText = ({ length }: string) => length > beginningLength * 1.5

/**
 * The beginning of a long text, and all of it once people rest on the card: rendering 100 KB takes 0.2 s, in which
 * nothing could move.
 */
export function useGradualText(text: string): string {
  const [whole, setWhole] = useState<string>()
  const isLong = isLongText(text)
  useEffect(() => {
    if (!isLong) return
    const controller = new AbortController()
    void whenCalm(controller.signal).then((isCalm) => isCalm && setWhole(text))
    return () => controller.abort()
  }, [isLong, text])
  return isLong && whole !== text ? beginningOf(text) : text
}

/** Renders what the card of a note will show first, so that it can be turned to without delay. */
export async function prepareText(text: string, signal: AbortSignal) {
  await idleTime()
  if (!signal.aborted && !mayHoldFormula(text)) renderNote(isLongText(text) ? beginningOf(text) : text)
}

/** Ends after a whole block, with every code block closed. */
function beginningOf(text: string, length = beginningLength): string {
  const end = text.lastIndexOf('\n\n', length)
  const beginning = text.slice(0, end > length / 4 ? end : length)
  const fences = beginning.match(/^ {0,3}(```+|~~~+)/gm) ?? []
  return fences.length % 2 ? `${beginning}\n${fences.at(-1)?.trim()}` : beginning
}
