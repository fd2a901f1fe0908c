import { translations } from '../../texts/translations.ts'

/** What to tell people whose account could not be changed. The accounts library calls a wrong password "invalid". */
export const accountProblem = ({ code, message }: { code?: string; message?: string }) =>
  code === 'INVALID_PASSWORD' ? translations.t('current-password-wrong') : message
