/** Whether a path names a file, not a page. Names of App pages may hold dots. */
export const isFileRequest = (pathname: string): boolean =>
  /\.[a-z0-9]{1,8}$/i.test(pathname) && !pathname.startsWith('/apps/')
