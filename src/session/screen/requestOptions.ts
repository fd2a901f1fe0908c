import { translations } from '../../texts/translations.ts'

/** What the screen's requests have in common. */
export const requestOptions = () => ({
  // The service writes its mails in the language of the page.
  headers: { 'x-quenzo-locale': translations.resolvedLanguage || translations.language || 'en' },
  // The page that loads after a sign-in reads the session. If this one did, the application would flash up in it.
  disableSignal: true,
})

/** Where the mailed link leads: back to the sign-up page, which then finds itself signed in. */
export const verificationCallbackUrl = () => `${window.location.origin}/signup?emailVerified=1`
