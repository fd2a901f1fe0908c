import type { TokenData } from '../contracts/accounts/tokenData.ts'

/** The payload of each event. */
interface Events {
  /** A user has signed in, or with null signed out. */
  'user:token': [data: TokenData | null]
  /** The session has ended, on purpose or not. */
  'user:signout': []
  /** The stored user was removed from the device. */
  'user:clear': [user: object]
  /** A sign-in waits for the one-time code of this user. */
  'user:showTwoFactor': [waiting: { userId: string | number }]
  /** The user has typed the one-time code of a sign-in through a provider. */
  'user:twoFactorSubmit': [code: string]
  /** The service has checked a one-time code. */
  'user:twoFactorResult': [result: { success: boolean; error?: string }]
  /** The last note saved, after every attempt to save one. */
  upsertNote: [note: unknown]
  /** A note was saved through `upsertNote` of `QuenzoStore`. Nothing in the client listens. */
  'editor:clear': []
  /** A new note was sent from this window to the list that it shows. */
  'note:sent': []
  /** Open editors report at once what was typed last: its note is about to be replaced by a newer version. */
  'editor:flush': []
  /** Markdown to insert at the caret of the open composer. */
  'editor:insert': [markdown: string]
  /** A note was sent from a composer, which need not fill the window any more. */
  'editor:setFullScreen': [isFullScreen: false]
  /** Files were added to a new note whose composer is gone. The next one shows them. */
  'composer:files': []
  /** The open composer takes the focus. */
  'editor:focus': []
  /** Opens the panel in which the AI writes, beside this place in the window. */
  'aiwrite:update': [place: { rect: DOMRect }]
  'aiwrite:hidden': []
  /** The note that it writes for was sent. */
  'aiwrite:ended': []
  /** Markdown that replaces the content of the open composer. */
  'editor:replace': [markdown?: string]
  /** All notes have the new path of a tag. */
  'tag:renamed': [from: string, to: string]
  /** Notes have changed: the sidebar reads its tags again, and the hub its notes. */
  'tags:refresh': []
  /** A link or a new note leads to a list of notes, which may be on screen already. */
  'notes:reload': []
  'open-global-search': []
  'open-random-walk': []
  /** A search hit opens its page: the dialogs of the sidebar and of the companions would cover it. */
  'search-hit:open': []
  /** Opens the view settings of the current list on phones. */
  'open-view-options': []
  /** Closes the drawer on phones: something outside it wants to be seen. */
  'close-sidebar': []
  /** Hover or focus on the button that brings back the collapsed sidebar. */
  'sidebar:hover-reveal': []
}

type Handler<Name extends keyof Events> = (...payload: Events[Name]) => void

const handlers: { [Name in keyof Events]?: Set<Handler<Name>> } = {}

/** The event bus between stores and screens that hold no reference to one another. */
export const event = {
  emit<Name extends keyof Events>(name: Name, ...payload: Events[Name]) {
    for (const handler of [...(handlers[name] ?? [])]) {
      try {
        handler(...payload)
      } catch (error) {
        // One broken handler must not keep a sign-out from the others.
        console.error(`A listener of "${name}" failed:`, error)
      }
    }
  },

  on<Name extends keyof Events>(name: Name, handler: Handler<Name>) {
    const others = handlers[name]
    if (others) others.add(handler)
    else Object.assign(handlers, { [name]: new Set([handler]) })
  },

  off<Name extends keyof Events>(name: Name, handler: Handler<Name>) {
    handlers[name]?.delete(handler)
  },
}

/**
 * Calls the handler when the session ends. Each refused call may say so, but what is kept then must be kept once. Returns an
 * unsubscribe function.
 */
export function onceSignedOut(handler: () => void) {
  const stop = () => event.off('user:signout', handleFirst)
  const handleFirst = () => {
    stop()
    handler()
  }
  event.on('user:signout', handleFirst)
  return stop
}

/** Closes a dialog when a search hit opens. Returns a cleanup function. */
export function onSearchHit(close: () => void) {
  event.on('search-hit:open', close)
  return () => event.off('search-hit:open', close)
}

export const emitTagsRefresh = () => event.emit('tags:refresh')

/** Returns an unsubscribe function. */
export function onTagsRefresh(handler: () => void) {
  event.on('tags:refresh', handler)
  return () => event.off('tags:refresh', handler)
}
