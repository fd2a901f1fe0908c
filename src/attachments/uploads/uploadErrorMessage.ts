import { translations } from '../../texts/translations.ts'
import { isUnauthorized } from '../../transport/queryClient.ts'

/** An upload that the service refused, with its reason in words for the user. */
export class UploadRefused extends Error {
  readonly status: number

  constructor(reason: string, status: number) {
    super(reason)
    this.status = status
  }
}

/** Whether the service would refuse the same file again. A full disk or a proxy without its service is no fault of the file. */
export const isFileRefused = (error: unknown): boolean => error instanceof UploadRefused && error.status < 500

/** What to tell the user of a failed upload. Messages of the browser or the connection say nothing to them. */
export function uploadErrorMessage(error: unknown): string {
  if (isUnauthorized(error)) return translations.t('signed-out-during-upload')
  return (error instanceof UploadRefused && error.message) || translations.t('something-went-wrong-try-later')
}
