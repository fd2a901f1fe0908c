import { useEffect } from 'react'
import { addressAfterSignIn } from './screen/addressAfterSignIn.ts'
import { clearSignup } from './screen/pendingSignup.ts'

/** Stands at the addresses of the sign-in screen for who is signed in, and goes on to where a sign-in would end. */
export function SignedIn() {
  useEffect(() => {
    clearSignup()
    window.location.replace(addressAfterSignIn(window.location))
  }, [])
  return null
}
