import type { ReactElement, ReactNode } from 'react'
import { isPageServed } from '../../platform/isPageServed.ts'
import { failedLoading, translations } from '../../texts/translations.ts'
import { onFailedMutation } from '../../transport/queryClient.ts'
import { onMissingCode } from '../../ui/onDemand.tsx'
import { dismissToast, showToast, ToastHost } from './ToastHost.tsx'
import { formatBytes, measureUpload, type UploadReport } from './uploadProgress.ts'

interface CustomOptions {
  /** Replaces the toast that has this id. */
  id?: string
  /** Milliseconds. `Infinity` keeps the toast until it is dismissed. */
  duration?: number
}

interface PromiseTexts {
  loading: ReactNode
  success: ReactNode
  error: ReactNode | ((failure: unknown) => ReactNode)
  /** Takes back what has succeeded. */
  undo?: () => unknown
}

interface UploadToast {
  onUploadProgress: (report: UploadReport) => void
  /** Call it after the service's response: sending all bytes does not complete an upload. */
  endUpload: (outcome: 'success' | 'failure') => void
}

let count = 0
const nextId = () => `toast-${++count}`

/** The ids of messages, by their text. A repetition replaces the former one: four times "Done" would cover the page below. */
const shown = new Map<string, string>()

function nextIdFor(text: string): string {
  const former = shown.get(text)
  if (former) dismissToast(former)
  const id = nextId()
  shown.set(text, id)
  return id
}

/** Shows toasts: `RootStore.Get(ToastPlugin).success('Saved')`. */
export class ToastPlugin {
  readonly sid = 'ToastPlugin'
  readonly provider = ToastHost
  /** Minimum size of uploads with a progress toast, in MiB. */
  sizeThreshold = 5

  formatBytes = formatBytes

  constructor() {
    onMissingCode(() => this.notLoaded())
    onFailedMutation(({ message }, text) => this.error(text ? translations.t(text) : message))
    failedLoading.subscribe(() => this.notLoaded())
  }

  /**
   * Returns the id with which the toast is removed. With `undo`, it has a button that takes back what it tells of, and stays beside
   * others with the same text. `label` is the key of that button's text.
   */
  success(text: string, undo?: () => unknown, label = 'undo'): string {
    const id = undo ? nextId() : nextIdFor(text)
    showToast(id, (show) => show.success(id, text, undo, label))
    return id
  }

  error(text: string) {
    const key = matchDesktopDeviceError(text, translations.t)
    const id = key ? 'desktop-device-configuration' : nextIdFor(text)
    // Some errors have no message, and an empty toast would puzzle users.
    const known = key ?? (text ? serviceTexts.get(text) : 'operation-failed')
    const message = known ? translations.t(known) : text
    showToast(id, (show) => show.error(id, message))
  }

  /**
   * For code that is missing. After a new version was deployed, the files of an older page are gone, and Firefox never asks
   * again for a file that it could not load: then only a reload helps.
   */
  async notLoaded(text = 'not-loaded') {
    const [message, reload] = [translations.t(text), translations.t('reload-page')]
    if (await isPageServed())
      showToast('reload', (show) => show.action('reload', message, reload, () => window.location.reload()))
    else showToast('not-loaded', (show) => show.error('not-loaded', message))
  }

  /**
   * An error with a button that opens the place where users can fix it. Without an id of its own, it replaces the last
   * message with the same text, together with that one's button.
   */
  errorAction(message: string, label: string, action: () => void, id = nextIdFor(message)) {
    showToast(id, (show) => show.action(id, message, label, action))
  }

  /** Returns the id with which the toast is removed, or gets another text. */
  loading(text: string, id = nextId()): string {
    showToast(id, (show) => show.loading(id, text))
    return id
  }

  /** An error that must not be missed: it stays until it is dismissed. */
  lastingError(message: string) {
    const [id, dismiss] = [nextIdFor(message), translations.t('dismiss-notification')]
    showToast(id, (show) => show.action(id, message, dismiss, () => {}, Number.POSITIVE_INFINITY))
  }

  custom(render: () => ReactElement, { id = nextId(), duration }: CustomOptions = {}): string {
    showToast(id, (show) => show.custom(id, render, duration))
    return id
  }

  dismiss(id: string) {
    dismissToast(id)
  }

  /** Without an id, removes all toasts. */
  remove(id?: string) {
    dismissToast(id)
  }

  /** Shows the state of a promise, and returns that promise. */
  promise<Result>(promise: Promise<Result>, texts: PromiseTexts): Promise<Result> {
    const id = nextId()
    showToast(id, (show) => show.loading(id, texts.loading))
    promise.then(
      () => showToast(id, (show) => show.success(id, texts.success, texts.undo)),
      (failure) => {
        const text = typeof texts.error === 'function' ? texts.error(failure) : texts.error
        showToast(id, (show) => show.error(id, text))
      },
    )
    return promise
  }

  /** MiB, for all later uploads. */
  setSizeThreshold(size: number): this {
    this.sizeThreshold = size
    return this
  }

  uploadProgress(file: { name: string; size: number }): UploadToast {
    if (file.size < this.sizeThreshold * 1024 ** 2) return { onUploadProgress() {}, endUpload() {} }
    const id = nextId()
    const measure = measureUpload(file.name)
    let hasEnded = false
    return {
      onUploadProgress: (report) => {
        const progress = measure(report)
        if (!hasEnded) showToast(id, (show) => show.upload(id, progress))
      },
      endUpload: (outcome) => {
        if (hasEnded) return
        hasEnded = true
        if (outcome === 'failure') {
          dismissToast(id)
          return
        }
        // Leave the full progress bar visible for a moment.
        setTimeout(() => {
          dismissToast(id)
          this.success(translations.t('upload-completed'))
        }, 1000)
      },
    }
  }
}

/** The service speaks English. These are the keys of what people often read of it. */
const serviceTexts = new Map([
  ["name cannot contain '/'", 'name-without-slash'],
  ['Invalid URL', 'no-web-address'],
  ['The provider cannot be reached.', 'provider-not-reached'],
  ['The provider does not answer.', 'provider-not-reached'],
  ['The model did not answer. Please try again.', 'ai-writing-service-connection-failed'],
  ['The service failed. Please try again.', 'request-failed'],
  ['The disk of the service is full. Delete something and try again.', 'service-disk-full'],
  ['Too many attempts. Try again in a minute.', 'too-many-passwords'],
  ['Too many requests. Please try again later.', 'too-many-passwords'],
])

const notConfigured = 'desktop-device-not-configured'

/**
 * Returns the translation key for errors about the service's set-up for desktop devices. Some callers pass the text
 * already translated.
 */
export function matchDesktopDeviceError(text: string, t: (key: string) => string): string | undefined {
  // The error of a service that lacks the desktop device procedures.
  const isMissing = /\bprocedure\b.* on path "desktopDevice\./.test(text)
  return isMissing || text === t(notConfigured) ? notConfigured : undefined
}
