export const exportCancelledError = () => new DOMException('Export cancelled', 'AbortError')

export const isExportCancelled = (error: unknown) => error instanceof Error && error.name === 'AbortError'

/** Throws if the user has cancelled the export. */
export function assertWanted(signal: AbortSignal | undefined) {
  if (signal?.aborted) throw exportCancelledError()
}
