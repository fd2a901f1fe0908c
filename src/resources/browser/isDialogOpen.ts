/** Whether a dialog is open. The closed panel of the mascot and the closed sidebar of phones stay mounted, but inert. */
export const isDialogOpen = (): boolean =>
  [...document.querySelectorAll('[role="dialog"]:not([data-closed])')].some(
    (dialog) => !dialog.closest('[inert]'),
  )
