import { useEffect, useState } from 'react'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { type DiffRun, diffTexts } from './diffTexts.ts'

interface HistoryDiffViewProps {
  before: string
  after: string
}

/** The Markdown of a version, with what changed since the one before it. */
export function HistoryDiffView({ before, after }: HistoryDiffViewProps) {
  const [runs, setRuns] = useState<readonly DiffRun[]>()
  useEffect(() => {
    let isCurrent = true
    diffTexts(before, after).then(
      (found) => isCurrent && setRuns(found),
      (error) => {
        console.error(error)
        if (isCurrent) setRuns([[0, after]])
      },
    )
    return () => {
      isCurrent = false
    }
  }, [before, after])
  if (!runs) return <LoadingIcon size={24} />
  return (
    <div className="history-diff">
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
