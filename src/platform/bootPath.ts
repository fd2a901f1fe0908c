import { normalizePath } from './trailingSlash.ts'

/** The path at page load, which decides what is preloaded. It does not follow navigation. */
export const bootPath = typeof window === 'undefined' ? '/' : normalizePath(window.location.pathname)

/** Nobody is signed in on these paths, so the application's code is not preloaded there. */
export const isSignInPath = (path: string) => path === '/signin' || path === '/signup'

/** The sign-in page, which leads back to the given one. */
export const signInPath = (page: string) => `/signin?redirect=${encodeURIComponent(page)}`
