/** The service as the page's own scripts reach it. They run before the code that knows all its addresses. */
export const pageApiOrigin = (): string =>
  (import.meta.env.VITE_API_ORIGIN || location.origin).replace(/\/+$/, '')
