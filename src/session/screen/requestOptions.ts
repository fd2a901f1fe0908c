import { translations } from '../../texts/translations.ts'

/** Options for all requests of the sign-in screen. */
export const requestOptions = () => ({
  // The language of the service's mails.
  headers: { 'x-quenzo-locale': translations.resolvedLanguage },
  // Otherwise the session hook would update, and the application would flash before the page reloads.
  disableSignal: true,
})

/** Target of the link in verification mails: the sign-up page, which then finds a session. */
export const verificationCallbackUrl = () => `${window.location.origin}/signup?emailVerified=1`
