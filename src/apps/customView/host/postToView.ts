import type { RefObject } from 'react'

/** Sends a message to a view. It has no origin to name: the frame's window is its only address. */
export const postToView = (frame: RefObject<HTMLIFrameElement | null>, viewId = '', message: object) =>
  frame.current?.contentWindow?.postMessage(
    { source: 'quenzo-custom-ui-host', version: 1, viewId, ...message },
    '*',
  )
