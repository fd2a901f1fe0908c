import type { ReactElement, ReactNode } from 'react'
import { translations } from '../texts/translations.ts'
import { formatBytes } from './toasts/formatBytes.ts'
import { matchDesktopDeviceError } from './toasts/matchDesktopDeviceError.ts'
import { measureUpload, type UploadReport } from './toasts/measureUpload.ts'
import { splitTextIntoLines } from './toasts/splitTextIntoLines.ts'
import { ToastHost } from './toasts/ToastHost.tsx'
import { deliverToast, withdrawToast } from './toasts/toastDelivery.ts'

interface CustomOptions {
  /** A message that is shown under this id already is redrawn in its place. */
  id?: string
  /** Milliseconds; an infinite one stays until it is dismissed. */
  duration?: number
}

interface PromiseTexts {
  loading: ReactNode
  success: ReactNode
  error: ReactNode | ((failure: unknown) => ReactNode)
}

interface WatchedUpload {
  onUploadProgress: (report: UploadReport) => void
  /** Call it once the service has answered, or the upload has failed: only then is an upload complete. */
  endUpload: (outcome: 'success' | 'failure') => void
}

let count = 0
const nextId = () => `toast-${++count}`

/** The one way to show a short message. */
export class ToastPlugin {
  readonly sid = 'ToastPlugin'
  readonly provider = ToastHost
  /** MiB. Uploads of at least this size get a progress card. */
  sizeThreshold = 5

  splitTextIntoLines = splitTextIntoLines
  formatBytes = formatBytes

  success(text: string) {
    const id = nextId()
    deliverToast(id, (show) => show.success(id, text))
  }

  error(text: string) {
    const key = matchDesktopDeviceError(text, translations.t)
    const id = key ? 'desktop-device-configuration' : nextId()
    // Some failures come without a message, and an empty one would puzzle people.
    const shown = key ? translations.t(key) : text || translations.t('operation-failed')
    const lines = splitTextIntoLines(shown, 60)
    deliverToast(id, (show) => show.error(id, lines))
  }

  /** An error with a button that leads to the place where it can be mended. */
  errorAction(message: string, label: string, action: () => void) {
    const id = nextId()
    deliverToast(id, (show) => show.action(id, message, label, action))
  }

  /** Stays until it is removed under the id that this answers. */
  loading(text: string): string {
    const id = nextId()
    deliverToast(id, (show) => show.loading(id, text))
    return id
  }

  custom(draw: () => ReactElement, { id = nextId(), duration }: CustomOptions = {}): string {
    deliverToast(id, (show) => show.custom(id, draw, duration))
    return id
  }

  dismiss(id: string) {
    withdrawToast(id)
  }

  /** Without an id, removes every message. */
  remove(id?: string) {
    withdrawToast(id)
  }

  /** Accompanies a promise with messages, and answers the same promise. */
  promise<Result>(promise: Promise<Result>, texts: PromiseTexts): Promise<Result> {
    const id = nextId()
    deliverToast(id, (show) => show.loading(id, texts.loading))
    promise.then(
      () => deliverToast(id, (show) => show.success(id, texts.success)),
      (failure) => {
        const text = typeof texts.error === 'function' ? texts.error(failure) : texts.error
        deliverToast(id, (show) => show.error(id, text))
      },
    )
    return promise
  }

  /** MiB, for every later upload. */
  setSizeThreshold(size: number): this {
    this.sizeThreshold = size
    return this
  }

  uploadProgress(file: { name: string; size: number }): WatchedUpload {
    if (file.size < this.sizeThreshold * 1024 ** 2) return { onUploadProgress() {}, endUpload() {} }
    const id = nextId()
    const measure = measureUpload(file.name)
    let hasEnded = false
    return {
      onUploadProgress: (report) => {
        const progress = measure(report)
        if (!hasEnded) deliverToast(id, (show) => show.upload(id, progress))
      },
      endUpload: (outcome) => {
        if (hasEnded) return
        hasEnded = true
        if (outcome === 'failure') {
          withdrawToast(id)
          return
        }
        // People see the full bar before it goes.
        setTimeout(() => {
          withdrawToast(id)
          this.success(translations.t('upload-completed'))
        }, 1000)
      },
    }
  }
}
