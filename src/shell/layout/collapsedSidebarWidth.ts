/** Pixels of a collapsed sidebar that stay in sight: the pointer finds it there. */
export const collapsedSidebarWidth = 18
