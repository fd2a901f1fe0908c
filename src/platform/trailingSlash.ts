export const withoutTrailingSlash = (address: string) => address.replace(/\/+$/, '')

/** The form in which paths are compared: "/notes/" is "/notes", and the root stays "/". */
export const normalizePath = (path: string) => withoutTrailingSlash(path) || '/'
