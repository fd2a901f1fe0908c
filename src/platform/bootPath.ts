const withoutTrailingSlashes = (path: string) => path.replace(/\/+$/, '') || '/'

/** The path that the page was opened at. What boot loads follows from it; later navigation changes nothing. */
export const bootPath = typeof window === 'undefined' ? '/' : withoutTrailingSlashes(window.location.pathname)

/** On these paths nobody is signed in yet, so the application's code would only be in the way. */
export const isSignInPath = (path: string) => path === '/signin' || path === '/signup'
