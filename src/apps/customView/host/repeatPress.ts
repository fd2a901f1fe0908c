const press = ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click']

/** Repeats a click on the page, which gets no events from inside a frame: it closes popovers and raises the window. */
export function repeatPress(frame: HTMLIFrameElement) {
  for (const type of press) {
    frame.dispatchEvent(
      new PointerEvent(type, { bubbles: true, cancelable: true, composed: true, pointerType: 'mouse' }),
    )
  }
}
