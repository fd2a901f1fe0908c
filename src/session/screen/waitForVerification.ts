import { authClient, signIn } from '../../transport/session/auth.ts'
import { requestOptions, verificationCallbackUrl } from './requestOptions.ts'

const sessionInterval = 2_000
const signInInterval = 30_000
const timeout = 1_800_000

/**
 * Polls until the new account's address is verified. A link opened in this browser starts a session here; one opened
 * elsewhere makes signing in with the password succeed. Returns a cleanup function.
 */
export function waitForVerification(email: string, password: string, onSignedIn: () => void): () => void {
  let stopped = false
  let retrying = false

  function succeed() {
    stop()
    onSignedIn()
  }

  async function checkSession() {
    if (stopped || document.hidden) return
    const answer = await authClient.getSession().catch(() => undefined)
    if (!stopped && answer?.data?.user) succeed()
  }

  async function retrySignIn() {
    if (stopped || document.hidden || retrying) return
    retrying = true
    const answer = await signIn
      .email({ email, password, callbackURL: verificationCallbackUrl() }, requestOptions())
      .catch(() => undefined)
    retrying = false
    if (!stopped && answer && !answer.error) succeed()
  }

  function checkBoth() {
    void checkSession()
    void retrySignIn()
  }

  void checkSession()
  const checks = setInterval(checkSession, sessionInterval)
  const retries = setInterval(retrySignIn, signInInterval)
  window.addEventListener('focus', checkBoth)
  document.addEventListener('visibilitychange', checkBoth)

  function stop() {
    stopped = true
    clearInterval(checks)
    clearInterval(retries)
    clearTimeout(end)
    window.removeEventListener('focus', checkBoth)
    document.removeEventListener('visibilitychange', checkBoth)
  }
  const end = setTimeout(stop, timeout)
  return stop
}
