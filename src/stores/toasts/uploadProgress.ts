import { clamp } from '../../platform/clamp.ts'
import { formatSize } from '../../texts/formatSize.ts'

export interface UploadReport {
  loaded: number
  total: number
}

export interface UploadProgress {
  /** Percent. */
  progress: number
  fileName: string
  speed: string
  loaded: string
  total: string
}

/** Returns a function that turns the progress events of one upload into what its toast shows. */
export function measureUpload(fileName: string) {
  let last = { time: Date.now(), loaded: 0 }
  let speed = 0
  return ({ loaded, total }: UploadReport): UploadProgress => {
    const time = Date.now()
    // Two events in the same millisecond would divide by zero.
    if (time > last.time) {
      // An upload that is repeated begins anew.
      speed = (Math.max(loaded - last.loaded, 0) * 1000) / (time - last.time)
      last = { time, loaded }
    }
    return {
      progress: Math.round((loaded * 100) / total),
      fileName,
      speed: formatBytes(speed, '/s'),
      loaded: formatBytes(loaded),
      total: formatBytes(total),
    }
  }
}

const units = ['B', 'KB', 'MB', 'GB']

/** Formats a size, such as "4.88 KB", or with the suffix "/s" a speed. */
export function formatBytes(bytes: number, suffix = ''): string {
  // `log2` is exact at the boundaries between units, unlike other logarithms.
  const unit = clamp(Math.floor(Math.log2(bytes) / 10), 0, units.length - 1)
  return formatSize(Number((bytes / 1024 ** unit).toFixed(2)), `${units[unit]}${suffix}`)
}
