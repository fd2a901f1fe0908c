/** A button of the sign-in screen that leads to another site and back. */
export interface SignInProvider {
  id: string
  name: string
  icon: string
}

/** What visitors see before they sign in. */
export interface SignInScreen {
  /** The name of the installation; empty for the product's own. */
  title: string
  /** A text below the forms. */
  footer: string
  isRegistrationOpen: boolean
  /** Otherwise, the administrator hands out the links. */
  sendsMails: boolean
  /** Null if the service does not say. */
  providers: SignInProvider[] | null
}

/** Services whose addresses are known. All others need them from the administrator. */
export const knownProviders: readonly string[] = [
  'github',
  'google',
  'facebook',
  'apple',
  'spotify',
  'discord',
  'twitter',
  'slack',
  'twitch',
  'line',
  'yandex',
]
