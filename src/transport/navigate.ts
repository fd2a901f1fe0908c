type Navigate = (path: string) => void

let routerNavigate: Navigate | undefined

/** Registers the router's function, so that code outside React navigates without a page load. */
export function registerNavigate(navigate: Navigate) {
  routerNavigate = navigate
}

export function navigate(path: string) {
  if (routerNavigate) routerNavigate(path)
  else window.location.href = path
}
