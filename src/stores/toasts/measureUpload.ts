import { formatBytes } from './formatBytes.ts'

export interface UploadReport {
  loaded: number
  total: number
}

/** What the card of an upload shows. */
export interface UploadProgress {
  /** Percent. */
  progress: number
  fileName: string
  speed: string
  loaded: string
  total: string
}

/** Turns the reports of one upload into what its card shows. Its time runs from this call on. */
export function measureUpload(fileName: string) {
  let last = { time: Date.now(), loaded: 0 }
  let speed = 0
  return ({ loaded, total }: UploadReport): UploadProgress => {
    const time = Date.now()
    // Two reports in the same millisecond tell nothing about the speed.
    if (time > last.time) {
      speed = ((loaded - last.loaded) * 1000) / (time - last.time)
      last = { time, loaded }
    }
    return {
      progress: Math.round((loaded * 100) / total),
      fileName,
      speed: formatBytes(speed),
      loaded: formatBytes(loaded),
      total: formatBytes(total),
    }
  }
}
