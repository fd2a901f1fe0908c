import type { TokenData } from '../contracts/tokenData.ts'

/** What each message of the bus carries. */
interface Messages {
  /** Someone has signed in, or with null out. */
  'user:token': [data: TokenData | null]
  /** The session is over, asked for or not. */
  'user:signout': []
  /** The device has forgotten who was signed in. */
  'user:clear': [user: object]
  /** A sign-in waits for the one-time code of this user. */
  'user:showTwoFactor': [waiting: { userId: string | number }]
  /** What the service said of a one-time code. */
  'user:twoFactorResult': [result: { success: boolean; error?: string }]
  /** The last note saved, after every attempt to save one. */
  upsertNote: [note: unknown]
  /** The service has a note: what an editor holds of it is no longer a draft. */
  'editor:clear': []
  /** Markdown for the open composer, at its caret. */
  'editor:insert': [markdown: string]
  /** Markdown in place of all that the open composer holds. */
  'editor:replace': [markdown?: string]
  /** Notes were written: the tags in their texts may be others now. */
  'tags:refresh': []
  /** Something outside the phone's drawer wants to be seen. */
  'close-sidebar': []
  /** The pointer or the keyboard has come to the button that brings a collapsed sidebar back. */
  'sidebar:hover-reveal': []
}

type Handler<Name extends keyof Messages> = (...payload: Messages[Name]) => void

const handlers: { [Name in keyof Messages]: Set<Handler<Name>> } = {
  'user:token': new Set(),
  'user:signout': new Set(),
  'user:clear': new Set(),
  'user:showTwoFactor': new Set(),
  'user:twoFactorResult': new Set(),
  upsertNote: new Set(),
  'editor:clear': new Set(),
  'editor:insert': new Set(),
  'editor:replace': new Set(),
  'tags:refresh': new Set(),
  'close-sidebar': new Set(),
  'sidebar:hover-reveal': new Set(),
}

/** Joins stores and screens that hold no reference to one another. */
export const event = {
  emit<Name extends keyof Messages>(name: Name, ...payload: Messages[Name]) {
    for (const handler of [...handlers[name]]) {
      try {
        handler(...payload)
      } catch (error) {
        // One broken listener must not keep a sign-out from the others.
        console.error(`A listener of "${name}" failed:`, error)
      }
    }
  },

  /** The handler stays until `off` is called with the same function. */
  on<Name extends keyof Messages>(name: Name, handler: Handler<Name>) {
    handlers[name].add(handler)
  },

  off<Name extends keyof Messages>(name: Name, handler: Handler<Name>) {
    handlers[name].delete(handler)
  },
}
