import { useEffect, useRef, useState } from 'react'
import { type DiffRun, diffTexts } from './diffTexts.ts'

interface HistoryDiffViewProps {
  before: string
  after: string
}

/** The Markdown of a version, with what changed since the one before it as soon as that is worked out. */
export function HistoryDiffView({ before, after }: HistoryDiffViewProps) {
  const [found, setFound] = useState<{ before: string; after: string; runs: readonly DiffRun[] }>()
  useEffect(() => {
    let isCurrent = true
    diffTexts(before, after).then((runs) => isCurrent && setFound({ before, after, runs }), console.error)
    return () => {
      isCurrent = false
    }
  }, [before, after])
  const view = useRef<HTMLDivElement>(null)
  // In a long note, the first change would be far out of view.
  useEffect(() => {
    if (found) view.current?.querySelector('ins, del')?.scrollIntoView({ block: 'nearest' })
  }, [found])
  const runs: readonly DiffRun[] =
    found?.before === before && found.after === after ? found.runs : [[0, after]]
  return (
    <div ref={view} className="history-diff">
      {runs.map(([kind, text], index) => {
        if (kind === 0) return text
        const Change = kind === 1 ? 'ins' : 'del'
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: runs are replaced as a whole
          <Change key={index} className={kind === 1 ? 'history-diff-insert' : 'history-diff-delete'}>
            {text}
          </Change>
        )
      })}
    </div>
  )
}
