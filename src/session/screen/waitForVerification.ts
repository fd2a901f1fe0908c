import { authClient, signIn } from '../../transport/auth.ts'
import { requestOptions, verificationCallbackUrl } from './requestOptions.ts'

const checkEvery = 2_000
const retryEvery = 30_000
const patience = 1_800_000

/**
 * Waits until the new account's address is verified. A link opened in this browser shows as a session; one opened
 * on another device lets the password in. Returns a function that ends the wait.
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
  const checks = setInterval(checkSession, checkEvery)
  const retries = setInterval(retrySignIn, retryEvery)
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
  const end = setTimeout(stop, patience)
  return stop
}
