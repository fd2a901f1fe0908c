type Navigate = (path: string) => void

let withinRouter: Navigate | undefined

/** The router hands over its own function, so that code outside the screens moves without a page load. */
export function registerNavigate(navigate: Navigate) {
  withinRouter = navigate
}

export function navigate(path: string) {
  if (withinRouter) withinRouter(path)
  else window.location.href = path
}
