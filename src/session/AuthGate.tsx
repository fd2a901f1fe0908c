import { type ReactNode, useEffect, useState } from 'react'
import { idleTime } from '../platform/idleTime.ts'
import { useSession } from '../transport/auth.ts'
import { event } from '../transport/event.ts'
import { gateView, isCompanionPath } from './gateView.ts'
import { preloadSignedOut, SignedOut } from './SignedOut.tsx'
import { forgetSignup } from './screen/finishSignIn.ts'
import { readPendingSignup } from './screen/pendingSignup.ts'
import { useCompanionWindow } from './useCompanionWindow.ts'
import { useUserSession } from './useUserSession.ts'

/** True once the user has signed out, until the next page load: their cookie may still hold for a moment. */
function useSignedOut() {
  const [isSignedOut, setSignedOut] = useState(false)
  useEffect(() => {
    const end = () => setSignedOut(true)
    event.on('user:signout', end)
    return () => event.off('user:signout', end)
  }, [])
  return isSignedOut
}

/** Lets signed-in users through to the application; everybody else signs in first. */
export function AuthGate({ children }: { children: ReactNode }) {
  const { data, isPending, error, refetch } = useSession()
  const isSignedOut = useSignedOut()
  const [isSettled, setSettled] = useState(false)
  if (!isPending && !isSettled) setSettled(true)

  // A new account's session begins behind its welcome, which stays until its user goes on.
  const isWelcomed = readPendingSignup()?.requiresVerification === false
  const user = isSignedOut || isWelcomed ? undefined : data?.user
  // A question that failed says nothing about who is signed in: what the device keeps of them stays.
  const isAnswered = !isPending && (!error || error.status === 401)
  const readyUserId = useUserSession(user, !user && (isSignedOut || isAnswered))

  const path = window.location.pathname
  const isCompanion = isCompanionPath(path)
  const userId = user?.id ?? ''
  useCompanionWindow({ isPending, isSignedIn: userId !== '', isCompanion, refetch })

  useEffect(() => {
    if (!userId) return
    // Their address is verified: who signs out must not find the request for it again.
    forgetSignup()
    idleTime()
      .then(preloadSignedOut)
      .catch(() => {})
  }, [userId])

  const view = gateView({ isSettled, userId, readyUserId, path })
  if (view === 'nothing') return null
  return view === 'application' ? children : <SignedOut initialMode={view} />
}
