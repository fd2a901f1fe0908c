import { useEffect, useRef, useState } from 'react'
import type { SessionUser } from '../stores/user/tokenData.ts'
import { loadScreenCode } from '../ui/controls/loadScreenCode.ts'
import { loadUserSession } from './loadUserSession.ts'
import { signInScreenShown } from './SignedOut.tsx'

/**
 * Switches everything that belongs to a user when another one comes, or nobody is left. Answers the id of the user
 * for whom the page is ready.
 */
export function useUserSession(user: SessionUser | undefined, isNobody: boolean): string {
  const [readyUserId, setReadyUserId] = useState('')
  const hadUser = useRef(false)
  // Should they come back, their lists must be here again before anything shows them.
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
            // Thrown while rendering, so that the error screen shows.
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
    async function forget() {
      // The stores' code must not delay the first key of who came to sign in.
      if (!hadUser.current) await signInScreenShown()
      const { endUserSession } = await loadUserSession()
      if (isCurrent) await endUserSession()
    }
    forget().catch((error) => console.error('The former user was not forgotten:', error))
    return () => {
      isCurrent = false
    }
  }, [isNobody])

  return readyUserId
}
