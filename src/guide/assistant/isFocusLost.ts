/** Whether nothing has the focus, or something that has just become inert. */
export const isFocusLost = (): boolean =>
  document.activeElement === document.body || document.activeElement?.closest('[inert]') !== null
