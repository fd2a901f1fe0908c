import './progress.css'
import { formatPercent } from '../texts/formatPercent.ts'

interface ImportProgressBarProps {
  label: string
  detail?: string
  /** In percent. */
  value: number
}

export const clampPercent = (value: number): number =>
  Number.isFinite(value) ? Math.min(Math.max(Math.round(value), 0), 100) : 0

export function ImportProgressBar({ label, detail, value }: ImportProgressBarProps) {
  const percent = clampPercent(value)
  return (
    <div className="transfer-progress" aria-live="polite">
      <div className="flex items-baseline justify-between gap-4">
        <span className="font-medium">{label}</span>
        <span className="tabular-nums">{formatPercent(percent)}</span>
      </div>
      {detail && <span className="text-muted text-xs">{detail}</span>}
      <div
        role="progressbar"
        aria-label={label}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={percent}
        className="transfer-bar"
      >
        <span style={{ width: `${percent}%` }} />
      </div>
    </div>
  )
}
