import { useEffect } from 'react'
import { addressAfterSignIn } from './screen/addressAfterSignIn.ts'
import { clearSignup } from './screen/pendingSignup.ts'

/** Redirects signed-in users from the sign-in pages to where a sign-in would end. */
export function SignedIn() {
  useEffect(() => {
    clearSignup()
    window.location.replace(addressAfterSignIn(window.location))
  }, [])
  return null
}
