import type { RefObject } from 'react'

/** Sends a message to a view. Sandboxed frames have an opaque origin, so no target origin can be given. */
export const postToView = (frame: RefObject<HTMLIFrameElement | null>, viewId = '', message: object) =>
  frame.current?.contentWindow?.postMessage(
    { source: 'quenzo-custom-ui-host', version: 1, viewId, ...message },
    '*',
  )
