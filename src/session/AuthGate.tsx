import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { desktopShell } from '../platform/desktopShell.ts'
import { idleTime } from '../platform/idleTime.ts'
import type { SessionUser } from '../stores/user/sessionToken.ts'
import { event } from '../transport/event.ts'
import { authClient, useSession } from '../transport/session/auth.ts'
import { loadScreenCode } from '../ui/loadScreenCode.ts'
import { gateView, isCompanionPath } from './gateView.ts'
import { ServiceAway } from './ServiceAway.tsx'
import { preloadSignedOut, SignedOut, signInScreenReady } from './SignedOut.tsx'
import { clearSignup, readPendingSignup } from './screen/pendingSignup.ts'

/** Milliseconds between two questions who is signed in, while the service does not answer. */
const retryMs = 3000

/** Milliseconds between two questions whether the session still holds. */
const checkMs = 60_000

/** On demand, because it imports all user stores, which the sign-in screen does not need. */
const loadUserSession = () => import('./userSession.ts')

/** Milliseconds. A large export may be running in another window. */
const longestExport = 3_600_000

const clearOldExports = async () =>
  (await import('../transfer/export/storedFiles.ts')).clearOldFiles(longestExport)

/** Renders the application for signed-in users, and the sign-in screen for all others. */
export function AuthGate({ children }: { children: ReactNode }) {
  const { data: latest, isPending, error, refetch } = useSession()
  const { session, isSignedOut } = useSessionOfPage(latest)
  // After a sign-up the session already exists, but the dialog stays until the user continues, or somebody else has signed in.
  const signup = readPendingSignup()
  const isWelcomed =
    signup?.requiresVerification === false && signup.email.toLowerCase() === session?.user.email
  const user = isSignedOut || isWelcomed ? undefined : session?.user
  // After a failed request the user is unknown, and their data stays on the device.
  const isAnswered = !isPending && (!error || error.status === 401)
  const [isSettled, setSettled] = useState(false)
  if (isAnswered && !isSettled) setSettled(true)
  const isAway = useRepeatedRequest(!isSettled && !isPending && !isAnswered, refetch)
  const readyUserId = useUserSession(user, !user && (isSignedOut || isAnswered))

  const path = window.location.pathname
  const isCompanion = isCompanionPath(path)
  const userId = user?.id ?? ''
  useCompanionWindow({ isPending, isSignedIn: userId !== '', isCompanion, refetch })
  useSessionCheck(userId, refetch)

  useEffect(() => {
    if (!userId) return
    // The address is verified: after signing out, the dialog must not open again.
    clearSignup()
    idleTime()
      .then(() => Promise.all([preloadSignedOut(), clearOldExports()]))
      .catch(() => {})
  }, [userId])

  const view = gateView({ isSettled, isAway, userId, readyUserId, path })
  if (view === 'nothing') return null
  if (view === 'away') return <ServiceAway />
  return view === 'application' ? children : <SignedOut initialMode={view} />
}

/** Asks again some time after each failure. Returns whether there was one. */
function useRepeatedRequest(hasFailed: boolean, refetch: () => void): boolean {
  const [isAway, setAway] = useState(false)
  if (hasFailed && !isAway) setAway(true)
  const ask = useEffectEvent(refetch)
  useEffect(() => {
    if (!hasFailed) return
    const timer = setTimeout(() => ask(), retryMs)
    return () => clearTimeout(timer)
  }, [hasFailed])
  return isAway
}

/**
 * A lost phone that was signed out elsewhere would go on showing what is open, such as a password in an App. `refetch` alone
 * would render the page each time, and hidden ones do so once they are shown again.
 */
function useSessionCheck(userId: string, refetch: () => void) {
  useEffect(() => {
    if (!userId) return
    async function check() {
      if (document.visibilityState === 'hidden' || !navigator.onLine) return
      const { data, error } = await authClient.getSession()
      if (!error && data?.user.id !== userId) refetch()
    }
    // Nobody knows whether it holds while the service is away.
    const timer = setInterval(() => check().catch(() => {}), checkMs)
    return () => clearInterval(timer)
  }, [userId, refetch])
}

type Session = ReturnType<typeof useSession>['data']

/**
 * Everything that is open saves what it holds when it hears of a sign-out. So if the session has ended in another tab or on
 * another device, the page keeps it until that event was sent.
 *
 * After signing out, only a session with another id counts: the cookie of the old one may stay valid for a moment.
 */
function useSessionOfPage(latest: Session) {
  const [shown, setShown] = useState(latest)
  const isOver = shown !== null && shown.user.id !== latest?.user.id
  if (!isOver && shown !== latest) setShown(latest)
  const session = isOver ? shown : latest
  const sessionId = session?.session.id

  const [ended, setEnded] = useState<{ sessionId: string | undefined }>()
  const isSignedOut = ended !== undefined && (sessionId === undefined || sessionId === ended.sessionId)
  const endSession = useEffectEvent(() => setEnded({ sessionId }))
  useEffect(() => {
    const onSignOut = () => endSession()
    event.on('user:signout', onSignOut)
    return () => event.off('user:signout', onSignOut)
  }, [])

  useLayoutEffect(() => {
    if (!isOver) return
    if (!isSignedOut) event.emit('user:signout')
    setShown(latest)
  }, [isOver, isSignedOut, latest])
  return { session, isSignedOut }
}

/**
 * Starts and ends the session in the stores when the user changes. Returns the id of the user whose data is loaded, or an
 * empty string.
 */
function useUserSession(user: SessionUser | undefined, isNobody: boolean): string {
  const [readyUserId, setReadyUserId] = useState('')
  const hadUser = useRef(false)
  // If the same user returns, their data must be loaded again first.
  if (!user && readyUserId) setReadyUserId('')

  useEffect(() => {
    if (!user) return
    hadUser.current = true
    let isCurrent = true
    loadScreenCode(loadUserSession)
      .then(({ beginUserSession }) => beginUserSession(user))
      .then(
        () => isCurrent && setReadyUserId(user.id),
        (error) =>
          setReadyUserId(() => {
            // Thrown during rendering, so that the error boundary catches it.
            throw error
          }),
      )
    return () => {
      isCurrent = false
    }
  }, [user])

  useEffect(() => {
    if (!isNobody) return
    let isCurrent = true
    async function endSession() {
      // On the sign-in screen, loading the stores must not delay typing.
      if (!hadUser.current) await signInScreenReady()
      const { endUserSession } = await loadUserSession()
      if (isCurrent) await endUserSession()
    }
    endSession().catch((error) => console.error('Clearing the data of the previous user failed:', error))
    return () => {
      isCurrent = false
    }
  }, [isNobody])

  return readyUserId
}

interface CompanionSession {
  isPending: boolean
  isSignedIn: boolean
  /** Whether this is the companion's own window. */
  isCompanion: boolean
  /** Fetches the session again. */
  refetch: () => void
}

/** Keeps the companion, a small second window of the desktop application, in sync with the session. */
function useCompanionWindow({ isPending, isSignedIn, isCompanion, refetch }: CompanionSession) {
  useEffect(() => {
    const shell = desktopShell()
    if (isPending || !isSignedIn) shell?.setCompanionVisible?.(false)
    if (!isPending && !isCompanion) shell?.refreshCompanion?.()
  }, [isPending, isSignedIn, isCompanion])

  useEffect(() => {
    if (isCompanion) return desktopShell()?.onCompanionRefresh?.(refetch)
  }, [isCompanion, refetch])
}
