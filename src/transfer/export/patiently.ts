import { sleep } from '../../platform/sleep.ts'
import { translations } from '../../texts/translations.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { assertWanted, isExportCancelled } from './exportCancelled.ts'

/** The service says that a file does not exist. */
export class MissingFileError extends Error {}

/** Milliseconds between two attempts: together enough for a restart of the service. */
const pauses = [500, 1000, 2000, 4000, 8000, 15_000]

/** The browser has no room for another part of the archive. */
export const isDeviceFull = (error: unknown) => error instanceof Error && error.name === 'QuotaExceededError'

const whenCancelled = (signal: AbortSignal | undefined) =>
  new Promise((resolve) => signal?.addEventListener('abort', resolve, { once: true }))

/** Repeats a request of the export until the service answers, and in the end says that it does not. */
export async function patiently<Result>(
  request: () => Promise<Result>,
  signal: AbortSignal | undefined,
): Promise<Result> {
  for (const pause of pauses) {
    try {
      return await request()
    } catch (error) {
      const isAnswer = error instanceof MissingFileError || errorCode(error) !== undefined
      if (isAnswer || isExportCancelled(error) || isDeviceFull(error)) throw error
    }
    await Promise.race([sleep(pause), whenCancelled(signal)])
    assertWanted(signal)
  }
  throw new Error(translations.t('export-interrupted'))
}
