/** A page of the product's web site. Where the build names no site, the application's own host serves it. */
export const siteUrl = (path: string) =>
  new URL(path, import.meta.env.VITE_SITE_ORIGIN || window.location.origin).href
