/**
 * Whether people have left the menus, such as for a field that they write into. A menu fades out for a moment, and its
 * `finalFocus` would take the next letters away from there.
 */
export const isFocusElsewhere = () =>
  document.activeElement !== document.body && !document.activeElement?.closest('[role="menu"]')
