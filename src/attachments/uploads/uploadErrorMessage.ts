import { translations } from '../../texts/translations.ts'

/** An upload that the service refused, with its reason in words for the user. */
export class UploadRefused extends Error {}

/** What to tell the user of a failed upload. Messages of the browser or the connection say nothing to them. */
export const uploadErrorMessage = (error: unknown): string =>
  (error instanceof UploadRefused && error.message) || translations.t('something-went-wrong-try-later')
