/** Names the page, also for the devices that install it as an application. */
export function updateAppTitle(title: unknown) {
  const shown = (typeof title === 'string' && title.trim()) || 'Quenzo Cloud'
  document.title = shown
  for (const name of ['application-name', 'apple-mobile-web-app-title']) {
    document.querySelector(`meta[name="${name}"]`)?.setAttribute('content', shown)
  }
}
