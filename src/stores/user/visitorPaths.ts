const publicParts = ['/share', '/ai-share', '/oauth-callback']

/** Whether people may stay on a page when their session has ended: others read it without one. */
export const isOpenToVisitors = (path: string) =>
  path === '/signup' || publicParts.some((part) => path.includes(part))
