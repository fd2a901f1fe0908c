const press = ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click']

/** Tells the page of a press that only the frame has received: it closes open popovers and raises the frame's window. */
export function repeatPress(frame: HTMLIFrameElement) {
  for (const type of press) {
    frame.dispatchEvent(
      new PointerEvent(type, { bubbles: true, cancelable: true, composed: true, pointerType: 'mouse' }),
    )
  }
}
