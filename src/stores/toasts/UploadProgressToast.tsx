import { card } from './card.ts'
import type { UploadProgress } from './measureUpload.ts'

/** Not read out: a screen reader would never stop reading its numbers. */
export function UploadProgressToast({ progress, fileName, speed, loaded, total }: UploadProgress) {
  return (
    <div aria-live="off" className={`${card} flex w-80 max-w-full flex-col gap-2 p-4`}>
      <p className="truncate font-medium" title={fileName}>
        {fileName}
      </p>
      <div className="flex items-center gap-3">
        <div
          role="progressbar"
          aria-label={fileName}
          aria-valuenow={progress}
          className="h-1.5 flex-1 overflow-hidden rounded-full bg-hover"
        >
          <div
            className="h-full rounded-full bg-primary-text transition-[width] duration-(--duration-calm) ease-out"
            style={{ width: `${progress}%` }}
          />
        </div>
        <span className="text-muted text-xs tabular-nums">{progress}%</span>
      </div>
      <div className="flex justify-between text-muted text-xs tabular-nums">
        <span>{speed}/s</span>
        <span>
          {loaded} / {total}
        </span>
      </div>
    </div>
  )
}
