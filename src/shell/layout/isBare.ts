const barePaths = [
  '/signin',
  '/signup',
  '/quicknote',
  '/quickai',
  '/quicktool',
  '/api-doc',
  '/editor',
  '/oauth-callback',
  '/blog',
]

/** Pages that fill the window: those for visitors, and those of small windows. */
export const isBare = (path: string): boolean =>
  barePaths.includes(path) || /^\/(?:blog\/|@)|\/(?:ai-)?share/.test(path)
