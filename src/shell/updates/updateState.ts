const statuses = [
  'idle',
  // A preview, which is updated manually.
  'manual',
  // The application's store updates it.
  'store',
  'checking',
  'available',
  'up-to-date',
  'downloading',
  'ready',
  'error',
] as const

const deliveries = ['automatic', 'manual-download', 'app-store'] as const

/** How far the updater of a desktop or Android application has got. */
export interface UpdateState {
  status: (typeof statuses)[number]
  /** Of the installed application, not of this client. */
  currentVersion: string
  availableVersion: string | null
  /** Of the download, 0 to 100. */
  percent: number | null
  /** In bytes. */
  transferred: number | null
  total: number | null
  /** The user has to open the downloaded installer. */
  manualInstall: boolean
  /** Android must first allow the application to install others. */
  requiresPermission: boolean
  delivery?: (typeof deliveries)[number]
  releaseNotes: string | null
}

/** Reads what a native application reports. */
export function normalizeUpdateState(raw: unknown): UpdateState {
  const record: Record<string, unknown> = typeof raw === 'object' && raw !== null ? { ...raw } : {}
  const textOf = (value: unknown) => (typeof value === 'string' ? value : null)
  const numberOf = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null)
  const delivery = deliveries.find((known) => known === record.delivery)
  return {
    status: statuses.find((known) => known === record.status) ?? 'error',
    currentVersion: textOf(record.currentVersion) ?? '0.0.0',
    availableVersion: textOf(record.availableVersion),
    percent: numberOf(record.percent),
    transferred: numberOf(record.transferred),
    total: numberOf(record.total),
    manualInstall: record.manualInstall === true,
    requiresPermission: record.requiresPermission === true,
    ...(delivery && { delivery }),
    releaseNotes: textOf(record.releaseNotes)?.trim() || null,
  }
}

export const idleUpdateState = normalizeUpdateState({ status: 'idle' })

/** What the screens show until the application has reported. */
export const promptInitialUpdateState: UpdateState = { ...idleUpdateState, currentVersion: '0.1.0' }

/** Whether a newer version can be loaded, is being loaded or waits for its installation. */
export const offersVersion = ({ status }: UpdateState) =>
  status === 'available' || status === 'downloading' || status === 'ready'

export const isBusy = ({ status }: UpdateState) => status === 'checking' || status === 'downloading'
