const productTitle = 'Quenzo Cloud'

/** The name that holds where the user has none of their own. */
let workspaceTitle = productTitle

/** Sets the title of the page, and of the application that browsers install from it. */
export function updateAppTitle(title: unknown) {
  const shown = (typeof title === 'string' && title.trim()) || workspaceTitle
  document.title = shown
  for (const name of ['application-name', 'apple-mobile-web-app-title']) {
    document.querySelector(`meta[name="${name}"]`)?.setAttribute('content', shown)
  }
}

/** For visitors. It also survives the reset of what the last user had set. */
export function setWorkspaceTitle(title: string) {
  workspaceTitle = title || productTitle
  updateAppTitle(undefined)
}
