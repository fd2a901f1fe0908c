function heightIn(event: Event): number {
  const source = event instanceof CustomEvent && event.detail ? event.detail : event
  return Math.max(0, Number(source.keyboardHeight) || 0)
}

/** Tells the height of the phone's keyboard, in pixels, before it moves. Answers the function that ends this. */
export function watchPhoneKeyboard(changed: (height: number) => void) {
  const open = (event: Event) => changed(heightIn(event))
  const close = () => changed(0)
  window.addEventListener('keyboardWillShow', open)
  window.addEventListener('keyboardWillHide', close)
  window.addEventListener('keyboardDidHide', close)
  return () => {
    window.removeEventListener('keyboardWillShow', open)
    window.removeEventListener('keyboardWillHide', close)
    window.removeEventListener('keyboardDidHide', close)
  }
}
